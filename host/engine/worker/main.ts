/**
 * The worker that decodes and encodes single files. The page sends it the app's calls; files come
 * from the device over a WebSocket of its own.
 */

import { serveRenderLibrary } from '#host/engine/compositor/render_library.ts'
import { imageServices } from '#host/engine/media/image_services.ts'
import { servePictures } from '#host/engine/media/pictures.ts'
import { serveVideoThumbnails } from '#host/engine/media/video_thumbnails.ts'
import { transcodeService } from '#host/engine/transcode/transcode_service.ts'
import { FramedLink } from '#platform/framed_link.ts'
import { connectHost } from '#platform/host_link.ts'
import { serveAppCalls } from '#platform/rpc.ts'
import { socketLink } from '#platform/socket_link.ts'

const page = new FramedLink()
self.onmessage = ({ data }) => page.receive(data)
page.connect((frame) => self.postMessage(frame, { transfer: [frame.buffer] }))
connectHost(socketLink())

serveAppCalls(page, [transcodeService(page), ...imageServices])
servePictures(page)
serveRenderLibrary(page)
serveVideoThumbnails(page)
