import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, test, vi } from 'vitest'
import {
  consentGiven,
  giveConsent,
  refuseConsent,
  waitForConsent,
} from '#app/service/privacy_consent.ts'
import { initNetWork } from '#app/start_network.ts'
import { initDeviceId } from '#app/utils/deviceid_manager.ts'
import { quickAddCustomStatEvent } from '#packages/halcyon/index.ts'
import { HttpManager } from '#packages/plumo_network/index.ts'
import { startNetwork } from '#packages/plumo_network/testing/network.ts'
import { secureStorage } from '#platform/secure_storage.ts'

const { calls, dataFolder } = await startNetwork()
const records = () => readFile(join(dataFolder, 'events.log'), 'utf8').catch(() => '')

test('nothing is sent before the user agrees, and refused records are never sent', async () => {
  expect(await waitForConsent()).toBe(true)
  initNetWork()
  await initDeviceId()
  const request = HttpManager.instance.request({ path: '/feed' })
  quickAddCustomStatEvent('test', 'before', {})
  refuseConsent()
  quickAddCustomStatEvent('test', 'after', {})
  await new Promise((resolve) => setTimeout(resolve, 100))
  expect(calls).toEqual([])
  expect(await records()).toBe('')

  giveConsent()
  await request
  expect(calls).toMatchObject([{ path: expect.stringContaining('/feed') }])
  await expect.poll(records).toContain('"key":"after"')
  expect(await records()).not.toContain('"key":"before"')
  expect(await waitForConsent()).toBe(false)
  await consentGiven()
})

test('a phone that cannot tell the answer asks again', async () => {
  vi.spyOn(secureStorage, 'read').mockRejectedValueOnce(new Error('locked'))
  expect(await waitForConsent()).toBe(true)
})
