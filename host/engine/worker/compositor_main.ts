/**
 * The worker that draws projects, separate from the other so that playback does not wait for
 * thumbnails. The page sends it the app's calls and, through message ports, its canvases; files
 * come from the device over a WebSocket of its own.
 */

import { editorService } from '#host/engine/compositor/editor_service.ts'
import { hasGpu } from '#host/engine/compositor/gpu.ts'
import { workerScreens } from '#host/engine/compositor/worker_screens.ts'
import { isFirefox } from '#host/engine/firefox.ts'
import { templateService } from '#host/engine/templates/template_service.ts'
import { startWorkersInPage } from '#host/engine/worker/start_worker.ts'
import { FramedLink } from '#platform/framed_link.ts'
import { connectHost } from '#platform/host_link.ts'
import { serveAppCalls } from '#platform/rpc.ts'
import { socketLink } from '#platform/socket_link.ts'

/** Through which the page serves this worker. */
export interface PagePorts {
  readonly screens: MessagePort
  readonly workers: MessagePort
}

const page = new FramedLink()
self.onmessage = ({ data }: MessageEvent<Uint8Array | PagePorts>) => {
  if ('screens' in data) {
    if (isFirefox) startWorkersInPage(data.workers)
    const openScreen = workerScreens(data.screens)
    serveAppCalls(page, [editorService(page, openScreen), templateService(page, openScreen)])
  } else page.receive(data)
}
page.connect((frame) => self.postMessage(frame, { transfer: [frame.buffer] }))
connectHost(socketLink())

// Looking takes as long as opening a clip, and the first preview waits for the answer.
hasGpu()
