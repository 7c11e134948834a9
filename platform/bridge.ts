/** Typed calls (RPC) over the method channels that have a contract, in both directions. */

import type {
  Functions,
  JsonCalls,
  JsonMethods,
  MethodCalls,
  MethodContract,
  MethodHandlers,
  MethodReports,
  MethodsWithResult,
} from '#platform/channel_contract.ts'
import { type HostLink, hostLink } from '#platform/host_link.ts'
import { MethodChannel, MissingPluginException } from '#platform/method_channel.ts'
import type { CodecValue } from '#platform/standard_codec.ts'

/** The methods of the host, for the app. */
export function bridgeToHost<HostMethods>(
  contract: MethodContract<HostMethods, unknown>,
  link: HostLink = hostLink,
): MethodCalls<HostMethods> {
  const channel = new MethodChannel(contract, link)
  return callsByName((method, [value]) => channel.invokeMethod(method, value))
}

/**
 * The methods of a host whose requests and results are JSON texts. What it answers to a method that
 * has no result is not read.
 */
export function jsonBridgeToHost<Methods extends Functions<Methods>>(
  contract: MethodContract<JsonMethods<Methods>, unknown>,
  hasResult: Readonly<Record<MethodsWithResult<Methods>, true>>,
  link: HostLink = hostLink,
): JsonCalls<Methods> {
  const channel = new MethodChannel(contract, link)
  return callsByName(async (method, [request]) => {
    const answer = await channel.invokeMethod<string>(method, JSON.stringify(request))
    return Object.hasOwn(hasResult, method) ? JSON.parse(answer) : undefined
  })
}

/** The methods of the app, for the host: reports, of which the host awaits no answer. */
export function reportsToApp<AppMethods>(
  contract: MethodContract<unknown, AppMethods>,
  link: HostLink,
): MethodReports<AppMethods> {
  const channel = new MethodChannel(contract, link)
  return callsByName(async (method, [value]) => {
    await channel.invokeMethod(method, value).catch(console.error)
  })
}

/** Serves the host's calls to the app. Reports that the app does not handle get an empty answer. */
export function serveHostCalls<AppMethods>(
  contract: MethodContract<unknown, AppMethods>,
  handlers: MethodHandlers<AppMethods>,
  link: HostLink = hostLink,
): void {
  serveByName(
    contract,
    link,
    handlers,
    (value) => [value],
    () => null,
  )
}

/** Serves the app's calls to its host, with the greeting that some bridges send first. */
export function serveBridge<HostMethods>(
  contract: MethodContract<HostMethods, unknown>,
  link: HostLink,
  handlers: MethodHandlers<HostMethods>,
): void {
  serveByName(contract, link, { _connectReady() {}, ...handlers }, (value) => [value])
}

/** A proxy that passes the call of any method to `call`. */
export function callsByName<Methods>(
  call: (method: string, values: readonly CodecValue[]) => Promise<unknown>,
): Methods {
  return new Proxy({} as Methods & object, {
    get(methods, name) {
      // An `await` of the proxy asks for "then".
      if (typeof name !== 'string' || name === 'then') return undefined
      const made = Reflect.get(methods, name)
      if (made) return made
      const method = (...values: CodecValue[]) => call(name, values)
      Reflect.set(methods, name, method)
      return method
    },
  })
}

/**
 * Serves the calls of a channel by method name. Only own methods can be called, no inherited ones.
 */
export function serveByName(
  channelName: string,
  link: HostLink,
  handlers: object,
  valuesOf: (callArguments: unknown) => readonly unknown[],
  answerUnknown = (method: string): unknown => {
    throw new MissingPluginException(`"${channelName}" has no "${method}"`)
  },
): void {
  const known = new Map<string, (...values: unknown[]) => unknown>(Object.entries(handlers))
  new MethodChannel(channelName, link).setMethodCallHandler((call) => {
    const handler = known.get(call.method)
    if (!handler) return answerUnknown(call.method)
    return handler.apply(handlers, [...valuesOf(call.arguments)])
  })
}
