/*
 * Calls the phone's small native services the way the app does and checks their answers:
 * signatures, settings, logs and probes. One device, set up with a known channel and a single
 * installed app, serves all tests. The log test also reads and prepares files in the data folder,
 * and each of its steps builds on the lines that the earlier ones have written.
 */
import { appendFileSync, mkdirSync, readFileSync, rmdirSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { startDevice } from '#host/testing/start_device.ts'
import { addTaskEvent, quickAddExceptionEvent } from '#packages/halcyon/index.ts'
import { createRpcClient } from '#packages/plumo_grpcx/index.ts'
import { bridgeToHost } from '#platform/bridge.ts'
import { fromJson } from '#platform/channel_contract.ts'
import { logSdkChannel } from '#platform/log_sdk.ts'
import { MethodChannel } from '#platform/method_channel.ts'
import { frameProbeChannel, memoryProbeChannel } from '#platform/performance_probes.ts'
import { LogLevel, PlatformApiChannel } from '#proto/gen/platform_api_pb.js'
import { Phone } from '#sample_server/testing/phone.ts'
import { startServer } from '#sample_server/testing/start_server.ts'

const { origin, deviceSettings } = await startServer()
const device = startDevice({
  ...deviceSettings,
  channel: 'shop',
  installedApps: ['com.maker.main'],
})
const platform = createRpcClient(PlatformApiChannel)

const readLog = (name: string) => readFileSync(join(device.dataFolder, name), 'utf8')

test('the server accepts what the phone signs', async () => {
  // This helper signs with a key of its own, so the server can accept the first request only for
  // the signature made by the device. The plain call at the end shows that the other key is
  // refused.
  const phone = new Phone(origin, 'another key')
  const path = '/rest/vista/studio/classification/template/option'
  const body = '{"名字":"é/\\""}'
  // The signed text has the parameters decoded and sorted, capitals first, while the query below
  // sends them encoded and in another order. The server has to arrive at the same text from it.
  const { sign } = await platform.cairnSign({ input: `B=ä&a=1&qtimestamp=5&json=${body}` })
  const query = 'qtimestamp=5&a=1&B=%C3%A4'
  expect(await phone.send(path, body, { signature: sign, query })).toMatchObject({ result: 1 })
  expect((await phone.call(path)).result).toBe(403)
})

test('the phone answers for its settings', async () => {
  expect(await platform.getAndroidChannel()).toMatchObject({ value: 'shop' })
  expect(await platform.isAppInstalled({ appName: 'com.maker.main' })).toMatchObject({
    isAppInstalled: true,
  })
  expect(await platform.isAppInstalled({ appName: 'com.other' })).toMatchObject({
    isAppInstalled: false,
  })
  await platform.userPreLogout()
})

test('lines and records of the app can be read in the log files', async () => {
  await platform.printLog({ logLevel: LogLevel.warn, logTag: 'Player', logText: 'no sound' })
  // The pattern spans the whole file, so this must be its only line.
  expect(readLog('phone.log')).toMatch(/^\d{4}-\S+ warn \[Player\] no sound\n$/)

  const params = '{"tag":"直播回放"}'
  const commonParams = { sdkName: 'tovi_creator' }
  addTaskEvent({ action: 'SAVE', operationType: 'CLICK', params, commonParams })
  quickAddExceptionEvent('it\nbroke')
  // Two records give three pieces, the last one being the empty text after the final line break.
  // The break inside "it\nbroke" is escaped in JSON and splits nothing.
  await expect.poll(() => readLog('events.log').split('\n')).toHaveLength(3)
  const [first, second] = readLog('events.log').trim().split('\n')
  expect(JSON.parse(first ?? '')).toEqual({
    time: expect.stringMatching(/^\d{4}-/),
    method: 'addTaskEvent',
    record: expect.objectContaining({ action: 'SAVE', params }),
  })
  expect(JSON.parse(second ?? '').record.message).toBe('it\nbroke')

  const sdk = new MethodChannel(logSdkChannel)
  // The first two are not text, the third is valid JSON but no object, and the last is cut off.
  // Each fails before anything is appended, so the count below stays at 3.
  for (const broken of [null, 7, '"text"', '{"cut":']) {
    await expect(sdk.invokeMethod('addTaskEvent', broken)).rejects.toThrow()
  }
  expect(readLog('events.log').split('\n')).toHaveLength(3)

  // Together with the two records already there, this takes the file just over the limit of
  // `logFile`, which moves a file only when it is larger than that.
  appendFileSync(join(device.dataFolder, 'events.log'), 'x'.repeat(10 * 1024 ** 2))
  const logPage = async () => {
    // The raw line break must vanish, or the record would take two lines. The id is beyond the
    // safe integers of JavaScript, so it keeps its digits only if the text is not parsed and
    // written again.
    await sdk.invokeMethod('setCurrentPage', '{"name":"HOME",\n"id":5190438216700003001}')
    return readLog('events.log')
  }
  // In the way of the full file, which then takes more lines.
  const old = join(device.dataFolder, 'events.log.old')
  // A file cannot be renamed onto a folder, so the full log stays in place and the next line is
  // still appended to it.
  mkdirSync(old)
  expect(await logPage()).toContain('HOME')
  rmdirSync(old)
  // With the folder gone, the next line moves the full file away and starts a new one that holds
  // this line alone.
  await expect.poll(logPage).toMatch(/^[^\n]+"HOME","id":5190438216700003001}}\n$/)
  // The first records are found in the moved file, so nothing was lost on the way.
  expect(readLog('events.log.old')).toContain('SAVE')
})

test('the probes tell whole numbers', async () => {
  const frames = bridgeToHost(frameProbeChannel)
  expect(await frames.getRefreshRate()).toBe(60)

  const memory = bridgeToHost(memoryProbeChannel)
  // `unit` is set apart because the checks below are for numbers only.
  const { unit, ...info } = fromJson(await memory.getCurrentMemoryInfoAsync())
  const sizes = ['vss', 'rss', 'pss', 'javaHeap', 'nativePss', 'otherPss']
  const names = [...sizes, 'availableMemorySize', 'totalMemorySize', 'time', 'duration']
  // Compares the full set of names: a missing field fails as much as an extra one.
  expect(Object.keys(info).sort()).toEqual(names.sort())
  expect(Object.values(info).every(Number.isSafeInteger)).toBe(true)
  expect(info.rss).toBeLessThan(info.totalMemorySize ?? 0)
})
