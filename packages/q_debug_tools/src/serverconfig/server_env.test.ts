/*
 * Checks how the server environment restores, maps and edits addresses, using the real singleton
 * on top of stored preferences. The preferences are filled before init runs, which imitates a
 * restart. The tests share that instance and its stored edits, so their order matters: only the
 * selected index is reset between them.
 */
import { beforeAll, beforeEach, expect, test } from 'vitest'
import { startDevice } from '#host/testing/start_device.ts'
import { ServerEnv } from '#packages/q_debug_tools/src/serverconfig/server_env.ts'
import { preferences } from '#platform/preferences.ts'

startDevice()
const env = ServerEnv.instance
const production = { PASSPORT_URL: 'https://id.a.example', DOCK_URL: 'https://api.a.example' }

beforeAll(async () => {
  await preferences.write('KEY_SERVER_INDEX', 1)
  // The number 5 is deliberate: stored values are turned into strings, so the device id is
  // expected as '5'.
  await preferences.write('KEY_SERVER_ENV-1', '{"DOCK_URL":"http://localhost:7","did":5}')
  await preferences.write('KEY_SERVER_ENV-0', '{"DOCK_URL":"http://localhost:8"}')
  const test = { PASSPORT_URL: 'https://id.b.example', DOCK_URL: 'https://api.b.example' }
  await env.init([
    { id: 0, name: 'production', canEdit: false, values: production },
    { id: 1, name: 'test', canEdit: true, values: { ...test, did: 'web_1' } },
    { id: 2, name: 'own', canEdit: true, values: {} },
  ])
})
beforeEach(() => env.select(1))

test('the chosen server and its edits are restored after a restart', async () => {
  expect(env.selected?.name).toBe('test')
  expect(env.getEnvValue()).toBe('5')
  expect(env.mapHost('https://id.a.example')).toBe('https://id.b.example')
  expect(env.mapHost('https://api.a.example')).toBe('http://localhost:7')
  await env.select(0)
  expect(env.mapHost('https://api.a.example')).toBe('https://api.a.example')
  expect(env.getEnvValue()).toBe(undefined)
})

// Each row returns the host for another reason: no exact match with a production value, no
// replacement in the chosen environment, or no environment at that index.
test.each([
  ['an address with a slash', 1, 'https://api.a.example/'],
  ['a server that the environment does not name', 2, 'https://api.a.example'],
  ['a position that the table does not have', 9, 'https://api.a.example'],
])('%s does not change', async (_, index, host) => {
  await env.select(index)
  expect(env.mapHost(host)).toBe(host)
})

test('an edit keeps the other values of its environment, and must be a valid address', async () => {
  await env.setEnv('DOCK_URL', 'https://c.example/path/')
  const stored = { PASSPORT_URL: 'https://id.b.example', DOCK_URL: 'https://c.example', did: '5' }
  const { 'KEY_SERVER_ENV-1': text } = await preferences.readAll()
  expect(JSON.parse(String(text))).toEqual(stored)
  // This text parses as a URL whose scheme is "localhost:", so only the check for http or https
  // refuses it. The error comes before the write, and the previous edit stays.
  await expect(env.setEnv('DOCK_URL', 'localhost:4301')).rejects.toThrow('localhost:4301')
  expect(env.mapHost('https://api.a.example')).toBe('https://c.example')

  await env.select(0)
  await env.setEnv('DOCK_URL', 'https://c.example')
  expect(env.selected?.values).toEqual(production)
})

test('changes in a browser apply at once, and invalid ones are ignored', async () => {
  // Unreadable edits count as none. The address from the previous test is dropped and the table's
  // own value shows again.
  await preferences.write('KEY_SERVER_ENV-1', '[broken')
  expect(env.mapHost('https://api.a.example')).toBe('https://api.b.example')
})
