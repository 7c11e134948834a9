/*
 * Follows the industries from a sample server into the provider and from there into the phone's
 * cache. It is one long test because its steps build on each other: a refusal with nothing loaded,
 * a load that cannot be stored, a load that is stored, and a new provider that has only the stored
 * copy.
 */
import { beforeAll, expect, test, vi } from 'vitest'
import { configCacheManager } from '#app/cache/config_cache_manager.ts'
import { IndustryOptionsProvider } from '#app/pages/analyze/industry_options_provider.ts'
import { initNetWork } from '#app/start_network.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { startServer } from '#sample_server/testing/start_server.ts'

const { deviceSettings, setSwitch } = await startServer()
startDevice(deviceSettings)
beforeAll(initNetWork)
const path = '/rest/vistaStudio/inspired/app/adFullIndustryList'

/**
 * Without a parent it asks for the top level, otherwise for the level below that parent.
 */
const labels = async (provider: IndustryOptionsProvider, parent?: { value?: bigint }) => {
  const options = await provider.getOptions({
    level: parent ? 1 : 0,
    parent: parent && { label: '', value: parent.value },
  })
  return options.map(({ label }) => label)
}

test('industries come from the server, and from the phone while it does not answer', async () => {
  await setSwitch({ path, refuse: true })
  await expect(labels(new IndustryOptionsProvider())).rejects.toThrow('服务繁忙')

  await setSwitch({ path })
  const first = new IndustryOptionsProvider()
  // If a full phone cannot store a copy, the industries are used all the same.
  vi.spyOn(configCacheManager, 'putCache').mockRejectedValueOnce(new Error('disk full'))
  await first.init()
  const industries = await labels(first)
  expect(industries.slice(0, 3)).toEqual(['全部', '游戏', '电商'])
  // The first label is the option for all industries, which the provider does not count.
  expect(first.getMaxOptionCount()).toBeGreaterThanOrEqual(industries.length - 1)
  expect((await labels(first, { value: 1001n })).slice(0, 2)).toEqual(['全部', '角色扮演'])
  // A parent without a value is the option for all industries, which has nothing below it but a
  // default.
  expect(await labels(first, {})).toEqual(['全部(默认)'])

  // The rejection above applied to one call only, so this second load does store its copy.
  await first.init()
  // The provider does not wait for the storing, so the test has to poll for it.
  await expect.poll(() => configCacheManager.getCache('ad_industry')).toContain('角色扮演')
  await setSwitch({ path, refuse: true })
  const next = new IndustryOptionsProvider()
  await expect(next.init()).rejects.toThrow()
  // The reload failed, but the stored industries were restored before it and are still in use.
  expect(await labels(next)).toEqual(industries)
})
