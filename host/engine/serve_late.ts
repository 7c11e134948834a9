/** Services whose code is loaded with the first message that they are sent. */

import type { HostLink, MessageHandler } from '#platform/host_link.ts'

/** `load` gives the function that sets the real handlers of these channels. */
export function serveLate(
  link: HostLink,
  channels: readonly string[],
  load: () => Promise<(link: HostLink) => void>,
): void {
  const handlers = new Map<string, MessageHandler | null>()
  const served: HostLink = {
    send: link.send,
    setHandler(channel, handler) {
      handlers.set(channel, handler)
      link.setHandler(channel, handler)
    },
  }
  let loading: Promise<void> | null = null
  const loaded = () => {
    loading ??= load().then(
      (serve) => serve(served),
      (error) => {
        loading = null // the next message tries again
        throw error
      },
    )
    return loading
  }
  for (const channel of channels) {
    link.setHandler(channel, async (message) => {
      await loaded()
      return (await handlers.get(channel)?.(message)) ?? null
    })
  }
}
