/** The link to a worker of the engine, which is started lazily, with the first message. */

import { FramedLink } from '#platform/framed_link.ts'
import type { HostLink } from '#platform/host_link.ts'

export function lazyWorker(create: () => Worker): HostLink {
  const link = new FramedLink()
  let worker: Worker | null = null

  function start() {
    const started = create()
    started.onmessage = ({ data }) => link.receive(data)
    started.onerror = (event) => {
      // An error event with a message is an uncaught exception of one call, which ends no others;
      // without a message the worker's script did not load.
      if (event.message) return
      console.error('A worker of the media engine cannot be loaded.')
      started.terminate()
      worker = null
      link.disconnect() // pending calls fail; the next one starts a new worker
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
