/*
 * Sends calls through `phoneLink` to two link pairs, one playing the page and one the device,
 * whose handlers answer with their own names. The answer thus shows which way a call went. Each
 * case then checks the opposite direction.
 */
import { expect, test } from 'vitest'
import { phoneLink } from '#host/page/phone_link.ts'
import { linkPair } from '#platform/host_link.ts'
import { MethodChannel } from '#platform/method_channel.ts'

// The first two cases are told apart by channel, the last two share a channel and differ only in
// the service before the slash.
test.each([
  { channel: 'plumo.host/clipboard', method: 'read', place: 'page' },
  { channel: 'plumo.host/files', method: 'read', place: 'device' },
  { channel: 'Vela2Native', method: 'mv.VideoEditorChannel/play', place: 'page' },
  { channel: 'Vela2Native', method: 'mv.PlatformApiChannel/printLog', place: 'device' },
])('$method on $channel belongs to the $place', async ({ channel, method, place }) => {
  const [toPage, page] = linkPair()
  const [toDevice, device] = linkPair()
  new MethodChannel(channel, page).setMethodCallHandler(() => 'page')
  new MethodChannel(channel, device).setMethodCallHandler(() => 'device')

  const app = new MethodChannel(channel, phoneLink(toPage, toDevice))
  expect(await app.invokeMethod(method)).toBe(place)

  // Set once on the joined link, this handler must hear calls from both sides.
  app.setMethodCallHandler(() => 'heard')
  expect(await new MethodChannel(channel, page).invokeMethod('report')).toBe('heard')
  expect(await new MethodChannel(channel, device).invokeMethod('report')).toBe('heard')
})
