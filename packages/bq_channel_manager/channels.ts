/** The base of the app's bridges to its host: a channel with handlers under fixed names. */

import { bridgeToHost, serveByName } from '#platform/bridge.ts'
import type {
  EventContract,
  MethodCalls,
  MethodContract,
  ReceivedList,
} from '#platform/channel_contract.ts'
import { type HostLink, hostLink } from '#platform/host_link.ts'
import { MethodChannel } from '#platform/method_channel.ts'
import { decodeEnvelope, PlatformException } from '#platform/standard_codec.ts'

/** Handlers of the host's calls. A call brings a list of values; the handler takes them one by one. */
type NamedCalls<AppMethods> = {
  readonly [Name in keyof AppMethods]?: AppMethods[Name] extends (
    values: infer Values extends readonly unknown[],
  ) => infer Reply
    ? (...values: ReceivedList<Values>) => Reply | Promise<Reply>
    : never
}

export class BaseMethodChannel<HostMethods, AppMethods = object> {
  /** The host's methods. */
  readonly host: MethodCalls<HostMethods>

  constructor(
    contract: MethodContract<HostMethods, AppMethods>,
    handlers: NamedCalls<AppMethods> = {},
    link: HostLink = hostLink,
  ) {
    this.host = bridgeToHost(contract, link)
    serveByName(contract, link, handlers, (values) => (Array.isArray(values) ? values : []))
    // A host without this channel fails the first real call; the answer to this one does not
    // matter.
    new MethodChannel(contract, link).invokeMethod('_connectReady').catch(() => {})
  }
}

/** A handler for each kind of event: an event is a list of its kind and its values. */
type NamedEvents<Event extends readonly [string, ...unknown[]]> = {
  readonly [Name in Event[0]]?: (
    ...values: Extract<Event, readonly [Name, ...unknown[]]> extends readonly [
      unknown,
      ...infer Values,
    ]
      ? Values
      : never
  ) => void
}

/**
 * Listens to the host's events, and continues after a failure that the host reports. A later object
 * for the same channel replaces it.
 */
export class BaseEventChannel<Event extends readonly [string, ...unknown[]]> {
  constructor(
    contract: EventContract<Event>,
    handlers: NamedEvents<Event>,
    link: HostLink = hostLink,
  ) {
    const named = new Map<string, (...values: never[]) => void>(Object.entries(handlers))
    link.setHandler(contract, async (message) => {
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
    new MethodChannel(contract, link).invokeMethod('listen').catch(() => {})
  }
}
