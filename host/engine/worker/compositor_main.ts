/**
 * The half of the media engine that draws projects, in a worker of its own: what plays does not wait
 * for thumbnails. It has a road to the page, for the app's calls, one to the page's canvases and one
 * to the device, for the files.
 */

import { editorService } from '#host/engine/compositor/editor_service.ts'
import { workerScreens } from '#host/engine/compositor/worker_screens.ts'
import { templateService } from '#host/engine/templates/template_service.ts'
import { FramedLink } from '#platform/framed_link.ts'
import { connectHost } from '#platform/host_link.ts'
import { serveAppCalls } from '#platform/rpc.ts'
import { socketLink } from '#platform/socket_link.ts'

const page = new FramedLink()
self.onmessage = ({ data }: MessageEvent<Uint8Array | MessagePort>) => {
  if (data instanceof MessagePort) {
    const openScreen = workerScreens(data)
    serveAppCalls(page, [editorService(page, openScreen), templateService(page, openScreen)])
  } else page.receive(data)
}
page.connect((frame) => self.postMessage(frame, { transfer: [frame.buffer] }))
connectHost(socketLink())
