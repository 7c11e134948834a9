import { expect, test, vi } from 'vitest'

const stored = new Map<string, string>()
vi.stubGlobal('sessionStorage', {
  getItem: (key: string) => stored.get(key) ?? null,
  setItem: (key: string, value: string) => stored.set(key, value),
  clear: () => stored.clear(),
})
const { get, pin, signIn } = await import('#debug_page/connection/calls.ts')

function answerAs(phone: string, status: number): void {
  const body = JSON.stringify({ data: null, message: 'auth failed', code: status })
  const headers = { 'Debug-Phone': phone }
  vi.stubGlobal('fetch', async () => new Response(body, { status, headers }))
}

test('only the phone that has accepted a PIN can refuse it', async () => {
  answerAs('mine', 200)
  await signIn('1234')
  answerAs('other', 403)
  await expect(get('/api/app/info')).rejects.toThrow('别的应用')
  expect(pin.get()).toBe('1234')
  answerAs('mine', 403)
  await expect(get('/api/app/info')).rejects.toThrow('auth failed')
  expect(pin.get()).toBeNull()
})
