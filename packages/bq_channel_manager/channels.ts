/** What the app's bridges to its host have in common: a channel, and handlers under fixed names. */

import { type HostLink, hostLink } from '#platform/host_link.ts'
import { MethodChannel, MissingPluginException } from '#platform/method_channel.ts'
import { type CodecValue, decodeEnvelope, PlatformException } from '#platform/standard_codec.ts'

/** Handlers under the names by which the host calls them. */
type NamedCalls = Readonly<Record<string, (...values: never[]) => unknown>>

export class BaseMethodChannel {
  private readonly channel: MethodChannel

  constructor(name: string, handlers: NamedCalls = {}, link: HostLink = hostLink) {
    const named = new Map(Object.entries(handlers))
    this.channel = new MethodChannel(name, link)
    this.channel.setMethodCallHandler(({ method, arguments: values }) => {
      const handler = named.get(method)
      if (!handler) throw new MissingPluginException(`"${name}" has no "${method}"`)
      return handler(...((values ?? []) as never[]))
    })
    // A host without this channel fails the first real call; nobody waits for this one.
    this.channel.invokeMethod('_connectReady').catch(() => {})
  }

  invokeMethod<T = unknown>(method: string, callArguments?: CodecValue): Promise<T> {
    return this.channel.invokeMethod(method, callArguments)
  }
}

/**
 * Hears the host's events, each a list of a handler's name and its values, and goes on after a
 * failure that the host reports. A later object for the same channel takes it over.
 */
export class BaseEventChannel {
  constructor(name: string, handlers: NamedCalls, link: HostLink = hostLink) {
    const named = new Map(Object.entries(handlers))
    link.setHandler(name, async (message) => {
      try {
        if (message) {
          const [event, ...values] = decodeEnvelope(message) as [string, ...never[]]
          named.get(event)?.(...values)
        }
      } catch (error) {
        if (!(error instanceof PlatformException)) reportError(error)
      }
      return null
    })
    new MethodChannel(name, link).invokeMethod('listen').catch(() => {})
  }
}
