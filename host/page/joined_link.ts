/** Gives each message of the app to the part of the phone that serves it: this page, or the device. */

import {
  audioPlayerChannel,
  engineServices,
  framePlayerChannel,
  framePlayerEvents,
  messageChannel,
  recorderChannel,
  videoPlayerChannel,
  videoThumbnailChannel,
} from '#host/engine/engine_channels.ts'
import { albumChannel } from '#host/page/album.ts'
import { launchProbeChannel } from '#host/page/launch_probe.ts'
import { screenChannel } from '#host/page/screen_wake_lock.ts'
import { vibrationChannel } from '#host/page/vibration.ts'
import { appLifeChannel } from '#platform/app_life.ts'
import { clipboardChannel } from '#platform/clipboard.ts'
import type { HostLink } from '#platform/host_link.ts'
import { permissionsChannel } from '#platform/permissions.ts'
import { renderLibraryChannel } from '#platform/render_library.ts'
import { decodeMethodCall } from '#platform/standard_codec.ts'

/** What is served in the page; everything else belongs to the device. */
const pageChannels: ReadonlySet<string> = new Set([
  albumChannel,
  appLifeChannel,
  audioPlayerChannel,
  clipboardChannel,
  framePlayerChannel,
  launchProbeChannel,
  permissionsChannel,
  recorderChannel,
  renderLibraryChannel,
  screenChannel,
  vibrationChannel,
  videoPlayerChannel,
  videoThumbnailChannel,
])

/**
 * Sending picks one of the two links for each message, while listening uses both, so the caller
 * can treat the result as a single link.
 */
export function joinLinks(page: HostLink, device: HostLink): HostLink {
  return {
    send: (channel, message) =>
      (isServedInPage(channel, message) ? page : device).send(channel, message),
    setHandler(channel, handler) {
      // The choice made in `send` covers only messages from the app. Either side may call the app
      // on a channel, so the handler is set on both.
      page.setHandler(channel, handler)
      device.setHandler(channel, handler)
    },
  }
}

/**
 * The channel name decides, except on `messageChannel`, which page and device share: there the
 * message has to be decoded to find its service. A null message has nothing to decode and goes by
 * the channel name alone.
 */
function isServedInPage(channel: string, message: Uint8Array | null): boolean {
  if (channel !== messageChannel || !message) {
    // Names that begin with `framePlayerEvents` cannot be listed in the set, so they are matched
    // by their beginning.
    return pageChannels.has(channel) || channel.startsWith(framePlayerEvents)
  }
  // The service is the part before the first slash: "a/b" gives "a", and a method without a slash
  // is taken whole.
  const [service = ''] = decodeMethodCall(message).method.split('/')
  return engineServices.has(service)
}
