/** The road to a worker of the engine, which is started with the first message. */

import { FramedLink } from '#platform/framed_link.ts'
import type { HostLink } from '#platform/host_link.ts'

export function lateWorker(create: () => Worker): HostLink {
  const link = new FramedLink()
  let worker: Worker | null = null

  function start() {
    const started = create()
    started.onmessage = ({ data }) => link.receive(data)
    started.onerror = (event) => {
      // One call that went wrong ends no others; without a message the code itself did not come.
      if (event.message) return
      console.error('A worker of the media engine cannot be loaded.')
      started.terminate()
      worker = null
      link.disconnect() // outstanding calls fail; the next one starts a new worker
    }
    link.connect((frame) => started.postMessage(frame, [frame.buffer]))
    worker = started
  }

  return {
    send(channel, message) {
      if (!worker) start()
      return link.send(channel, message)
    },
    setHandler: (channel, handler) => link.setHandler(channel, handler),
  }
}
