/** Lazy loading of services: the code is imported with the first message that it is sent. */

import type { HostLink, MessageHandler } from '#platform/host_link.ts'
import { once } from '#platform/once.ts'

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
  const start = once(async () => (await load())(served))
  link.setHandler(channel, async (message) => {
    await start()
    return (await real?.(message)) ?? null
  })
}
