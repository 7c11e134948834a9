/** A link as slow as that of a busy phone, to try the app with. */

import type { HostLink, MessageHandler } from '#platform/host_link.ts'

/** Every message takes `delay` milliseconds, and so does its answer. Their order stays. */
export function slowLink(link: HostLink, delay: number): HostLink {
  const pass = () => new Promise((resolve) => setTimeout(resolve, delay))
  const slowly =
    (deliver: MessageHandler): MessageHandler =>
    async (message) => {
      await pass()
      try {
        return await deliver(message)
      } finally {
        await pass()
      }
    }
  return {
    send: (channel, message) => slowly((it) => link.send(channel, it))(message),
    setHandler: (channel, handler) => link.setHandler(channel, handler && slowly(handler)),
  }
}
