import { afterAll, beforeAll, expect, test } from 'vitest'
import { startDevice } from '#host/testing/start_device.ts'
import {
  debugPrint,
  replaceDebugPrint,
} from '#packages/q_debug_tools/src/logwatcher/debug_print.ts'
import { WebServer } from '#packages/q_debug_tools/src/webserver/web_server.ts'
import { preferences } from '#platform/preferences.ts'

startDevice()
const server = WebServer.instance
const printed: string[] = []
replaceDebugPrint((line) => printed.push(line))
beforeAll(() => server.start())
afterAll(() => server.stop())

async function call(path: string, body?: object) {
  const reply = await fetch(`${server.url}/api${path}`, {
    headers: { pin: server.pin },
    ...(body && { method: 'POST', body: JSON.stringify(body) }),
  })
  return reply.json()
}

test.each([
  ['int', '12', 'success', 12],
  ['int', '12.5', 'commit error: TypeError: Invalid number: 12.5', undefined],
  ['int', '', 'commit error: TypeError: Invalid number: ', undefined],
  [
    'int',
    '9007199254740993',
    'commit error: TypeError: Invalid number: 9007199254740993',
    undefined,
  ],
  ['double', '12.5', 'success', 12.5],
  ['double', '3', 'success', 3],
  ['bool', 'TRUE', 'success', true],
  ['bool', 'yes', 'success', false],
  ['String', '12', 'success', '12'],
  ['float', '1', 'unknown valueType', undefined],
])('a setting is written as %s: "%s"', async (valueType, value, message, stored) => {
  const reply = await call('/sp/commit', { key: 'tried', value, valueType })
  expect(reply.message).toBe(message)
  expect((await preferences.readAll()).tried).toBe(stored)
  const { data } = await call('/sp/list')
  const row = data.list.find(({ key }: { key: string }) => key === 'tried')
  expect(row).toEqual(stored === undefined ? undefined : { key: 'tried', value: stored, valueType })
  await call('/sp/delete', { key: 'tried' })
  expect(await preferences.readAll()).not.toHaveProperty('tried')
})

test('each line is printed once, even while browsers follow the log', async () => {
  const linesOf = (text: string) => printed.filter((line) => line === text)
  await call('/logwatcher/toggle', { enable: true })
  await call('/logwatcher/toggle', { enable: true })
  expect((await call('/logwatcher/state')).data).toEqual({ enable: true })
  debugPrint('while on')
  await call('/logwatcher/toggle', { enable: false })
  debugPrint('while off')
  expect([linesOf('while on'), linesOf('while off')]).toEqual([['while on'], ['while off']])
})

test('a browser captures requests and keeps rules', async () => {
  const limits = { limitUp: true, limitDown: false, upKb: 10, downKb: 50 }
  expect((await call('/httphook/toggle', {})).message).toBe('server error')
  await call('/httphook/toggle', { enable: true })
  await call('/httphook/throttle', limits)
  const { data: id } = await call('/httphook/config/add', { id: 77, uriPattern: "'; --" })
  expect((await call('/httphook/state')).data).toEqual({
    enable: true,
    throttle: limits,
    configLength: 1,
  })
  expect(await call('/httphook/config/update', { id, mapLocal: 'yes' })).toMatchObject({
    code: 500,
  })
  expect((await call('/httphook/config/update', { id: id + 1 })).data).toBe(0)
  expect((await call('/httphook/config/list')).data.config).toMatchObject([
    { id, uriPattern: "'; --", mapLocal: null },
  ])
  const refused = { uriPattern: 'http://a.example/(', enable: true }
  expect((await call('/httphook/config/add', refused)).message).toContain('网址的写法不成立')
  const nowhere = { uriPattern: '**', enable: true, mapRemote: true, mapRemoteUrl: 'a.example' }
  expect((await call('/httphook/config/update', { ...nowhere, id })).code).toBe(500)
  await call('/httphook/config/update', { id, enable: true, uriPattern: 'http://a.example/*' })
  const { data: second } = await call('/httphook/config/add', { enable: true, uriPattern: '**' })
  const matching = async (url: string) => {
    const { data } = await call('/httphook/config/matching', { url })
    return data.config.map((config: { id: number }) => config.id)
  }
  expect(await matching('http://a.example/b')).toEqual([id, second])
  expect(await matching('http://a.example/b/c')).toEqual([second])
  await call('/httphook/config/delete', { id: second })
  expect((await call('/httphook/config/delete', { id })).data).toBe(1)
  expect((await call('/httphook/history')).data).toEqual({ list: [] })
  await call('/httphook/toggle', { enable: false })
})
