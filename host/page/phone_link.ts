/**
 * Routes each message of the app, by its channel, to the part of the phone that serves it: this
 * page, or the device.
 */

import { engineServices } from '#host/engine/engine_channels.ts'
import { albumChannel } from '#platform/album.ts'
import { appLifecycleChannel } from '#platform/app_lifecycle.ts'
import { audioPlayerChannel } from '#platform/audio_player.ts'
import { clipboardChannel } from '#platform/clipboard.ts'
import { framePlayerChannel, framePlayerEventsPrefix } from '#platform/frame_player.ts'
import type { HostLink } from '#platform/host_link.ts'
import { launchProbeChannel } from '#platform/performance_probes.ts'
import { permissionsChannel } from '#platform/permissions.ts'
import { previewCopiesChannel } from '#platform/preview_copies.ts'
import { renderLibraryChannel } from '#platform/render_library.ts'
import { appCallsChannel } from '#platform/rpc.ts'
import { orientationChannel, screenChannel, statusBarChannel } from '#platform/screen.ts'
import { screenPreviewChannel } from '#platform/screen_preview.ts'
import { decodeMethodCall } from '#platform/standard_codec.ts'
import { vibrationChannel } from '#platform/vibration.ts'
import { videoPlayerChannel } from '#platform/video_player.ts'
import { videoThumbnailChannel } from '#platform/video_thumbnails.ts'
import { recorderChannel } from '#platform/voice_recorder.ts'

/** The channels that the page serves. All others belong to the device. */
const pageChannels: ReadonlySet<string> = new Set([
  albumChannel,
  appLifecycleChannel,
  audioPlayerChannel,
  clipboardChannel,
  framePlayerChannel,
  launchProbeChannel,
  orientationChannel,
  permissionsChannel,
  previewCopiesChannel,
  recorderChannel,
  renderLibraryChannel,
  screenChannel,
  screenPreviewChannel,
  statusBarChannel,
  vibrationChannel,
  videoPlayerChannel,
  videoThumbnailChannel,
])

/**
 * Holds no state of its own: each `send` is routed afresh, and the reply is whatever the chosen
 * link returns.
 */
export function phoneLink(page: HostLink, device: HostLink): HostLink {
  return {
    send: (channel, message) =>
      (isServedInPage(channel, message) ? page : device).send(channel, message),
    // Replaces the handler on both links, whichever side serves the channel, because calls to the
    // app are not routed by `isServedInPage`. With only one of them set, reports from the other
    // side would not reach this handler.
    setHandler(channel, handler) {
      page.setHandler(channel, handler)
      device.setHandler(channel, handler)
    },
  }
}

/**
 * Decides by channel name, except on `appCallsChannel`, where services of the page and of the
 * device share one channel and the method name must be read. A new page service on a channel of
 * its own has to be added to `pageChannels`, or its messages go to the device.
 */
function isServedInPage(channel: string, message: Uint8Array | null): boolean {
  if (channel !== appCallsChannel || !message) {
    // A null message also ends up here, as it holds no method to decode. The prefix covers a
    // family of channels whose full names are not in the set.
    return pageChannels.has(channel) || channel.startsWith(framePlayerEventsPrefix)
  }
  // "mv.VideoEditorChannel/play" gives "mv.VideoEditorChannel", which is in `engineServices` and
  // so stays in the page; "mv.PlatformApiChannel/printLog" gives a service that is not, and goes
  // to the device. The default only satisfies the type checker, since `split` with a slash returns
  // at least one part.
  const [service = ''] = decodeMethodCall(message).method.split('/')
  return engineServices.has(service)
}
