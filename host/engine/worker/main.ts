/**
 * The half of the media engine that decodes and encodes. It has a road to the page, for the app's
 * calls, and one of its own to the device, for the files.
 */

import { imageServices } from '#host/engine/media/image_services.ts'
import { servePictures } from '#host/engine/media/pictures.ts'
import { serveRenderLibrary } from '#host/engine/media/render_library.ts'
import { serveVideoThumbnails } from '#host/engine/media/video_thumbnails.ts'
import { transcodeService } from '#host/engine/transcode/transcode_service.ts'
import { loadDeviceInfo } from '#platform/device_info.ts'
import { FramedLink } from '#platform/framed_link.ts'
import { connectHost, type HostLink, type MessageHandler } from '#platform/host_link.ts'
import { serveAppCalls } from '#platform/rpc.ts'
import { socketLink } from '#platform/socket_link.ts'

const road = new FramedLink()
self.onmessage = ({ data }) => road.receive(data)
road.join((frame) => self.postMessage(frame, { transfer: [frame.buffer] }))

connectHost(socketLink())
let deviceKnown: Promise<void> | null = null

/** Files are found only once the device has told where. */
const page: HostLink = {
  send: (channel, message) => road.send(channel, message),
  setHandler(channel, handler) {
    road.setHandler(channel, handler && afterDevice(handler))
  },
}

function afterDevice(handler: MessageHandler): MessageHandler {
  return async (message) => {
    deviceKnown ??= loadDeviceInfo().catch((error) => {
      deviceKnown = null // the next message asks again
      throw error
    })
    await deviceKnown
    return handler(message)
  }
}

serveAppCalls(page, [transcodeService(page), ...imageServices])
servePictures(page)
serveRenderLibrary(page)
serveVideoThumbnails(page)
