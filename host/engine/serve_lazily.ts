/** Lazy loading of services: the code is imported with the first message that it is sent. */

import type { HostLink, MessageHandler } from '#platform/host_link.ts'

/** `load` imports the code, and gives the function that sets the channel's real handler. */
export function serveLazily(
  link: HostLink,
  channel: string,
  load: () => Promise<(link: HostLink) => void>,
): void {
  let real: MessageHandler | null = null
  const served: HostLink = {
    send: link.send,
    setHandler(name, handler) {
      if (name === channel) real = handler
      link.setHandler(name, handler)
    },
  }
  let loading: Promise<void> | null = null
  link.setHandler(channel, async (message) => {
    loading ??= load().then(
      (serve) => serve(served),
      (error) => {
        loading = null // the next message tries again
        throw error
      },
    )
    await loading
    return (await real?.(message)) ?? null
  })
}
