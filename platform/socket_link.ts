/** The page's end of the link to a host that is reached over a WebSocket, with reconnection. */

import { type Observable, Subject } from 'rxjs'
import { FramedLink } from '#platform/framed_link.ts'
import type { HostLink } from '#platform/host_link.ts'

/** "ended": the host no longer knows this page, which has to be loaded again. */
export type LinkState = 'connecting' | 'open' | 'ended'

export interface SocketLink extends HostLink {
  /** Tells of each change; at first the link is connecting. */
  readonly state: Observable<LinkState>
}

/** With these close codes the host says that reconnecting is of no use. */
const isRefusal = (closeCode: number) => closeCode >= 4400 && closeCode < 4500

const firstPause = 100
const longestPause = 5_000

/**
 * Connects to the host at this address, and reconnects whenever the connection is lost, in the same
 * session: the host keeps the page's state. Pending calls fail; new ones are queued for a while.
 */
export function socketLink(address: string | URL = new URL('/link', location.href)): SocketLink {
  const link = new FramedLink()
  const state = new Subject<LinkState>()
  const url = new URL(address)
  url.protocol = url.protocol.replace('http', 'ws')
  url.searchParams.set('page', crypto.randomUUID())
  let pause = firstPause

  function connect() {
    const socket = new WebSocket(url)
    socket.binaryType = 'arraybuffer'
    socket.onopen = () => {
      pause = firstPause
      url.searchParams.set('returns', '1')
      link.connect((frame) => socket.send(frame))
      state.next('open')
    }
    socket.onmessage = ({ data }) => {
      try {
        link.receive(new Uint8Array(data))
      } catch (error) {
        console.error('The host sent a frame that cannot be read', error)
        socket.close()
      }
    }
    socket.onclose = ({ code }) => {
      link.disconnect()
      if (isRefusal(code)) {
        state.next('ended')
        return
      }
      state.next('connecting')
      setTimeout(connect, pause)
      pause = Math.min(pause * 2, longestPause)
    }
  }

  connect()
  return {
    send: (channel, message) => link.send(channel, message),
    setHandler: (channel, handler) => link.setHandler(channel, handler),
    state,
  }
}
