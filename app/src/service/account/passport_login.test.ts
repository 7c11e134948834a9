/*
 * Logs in with a mocked request that yields an error without a reply, then checks what the user is
 * told and what is logged.
 */
import { expect, test, vi } from 'vitest'
import { logInAtPassport } from '#app/service/account/passport_login.ts'
import { startRecordLog } from '#packages/bq_perf_base/testing/record_log.ts'
import { HttpManager, NetworkResponse } from '#packages/plumo_network/index.ts'

test('the record of a failed login has the status of a server that sends no reply', async () => {
  const { records } = startRecordLog()
  const message = 'Bad Gateway'
  // With `map` null there is no answer to read, yet the record must still carry 502.
  const response = { code: -1, message, map: null, resultCode: 502, isError: true, data: null }
  vi.spyOn(HttpManager.instance, 'request').mockResolvedValue(new NetworkResponse(response))
  const login = logInAtPassport({ account: '13800000001', password: '', isAuthCode: false })
  await expect(login).rejects.toThrow('服务异常，请稍后重试')
  // Before the first record this gives an empty object, which fails to match, and the poll goes
  // on.
  const last = () => JSON.parse(String(records.at(-1)?.value ?? '{}'))
  await expect.poll(last).toMatchObject({ em: `unknown error: ${message}`, code: '502' })
})
