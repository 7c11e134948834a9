/**
 * The one connection between the app and the phone: bytes on named channels, in both directions.
 * Messages and answers arrive in the order in which they were sent.
 *
 * Method channels, event channels and host services are thin layers over it.
 */

export type MessageHandler = (message: Uint8Array | null) => Promise<Uint8Array | null>

export interface HostLink {
  /**
   * Sends a message and gives the answer; null where there is none, also where no handler serves
   * the channel. Rejects when the connection is lost.
   */
  send(channel: string, message: Uint8Array | null): Promise<Uint8Array | null>
  /** Serves the messages of one channel; null stops serving it. */
  setHandler(channel: string, handler: MessageHandler | null): void
}

/** The connection was lost before the answer. The call may or may not have been carried out. */
export class LinkBrokenError extends Error {
  override readonly name = 'LinkBrokenError'
}

let connected: HostLink | null = null
const handlers = new Map<string, MessageHandler>()

/** Connects the app to its host. Handlers that were set before are served from here on. */
export function connectHost(link: HostLink): void {
  connected = link
  for (const [channel, handler] of handlers) link.setHandler(channel, handler)
}

/** The host that the app is connected to. Channels may be made before there is one. */
export const hostLink: HostLink = {
  async send(channel, message) {
    if (!connected) throw new LinkBrokenError(`no host to take a message on "${channel}"`)
    return connected.send(channel, message)
  },
  setHandler(channel, handler) {
    if (handler) handlers.set(channel, handler)
    else handlers.delete(channel)
    connected?.setHandler(channel, handler)
  },
}

/** An in-process link: what one end sends, the other serves. */
export function linkPair(): [HostLink, HostLink] {
  const served: [Map<string, MessageHandler>, Map<string, MessageHandler>] = [new Map(), new Map()]
  const end = (own: 0 | 1): HostLink => ({
    async send(channel, message) {
      const handler = served[own === 0 ? 1 : 0].get(channel)
      return handler ? handler(message) : null
    },
    setHandler(channel, handler) {
      if (handler) served[own].set(channel, handler)
      else served[own].delete(channel)
    },
  })
  return [end(0), end(1)]
}
