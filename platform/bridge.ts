/** Typed calls (RPC) over the method channels that have a contract, in both directions. */

import type {
  Functions,
  JsonCalls,
  JsonMethods,
  MethodCalls,
  MethodContract,
  MethodHandlers,
  MethodReports,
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

/** The methods of a host whose requests and answers are JSON texts. */
export function jsonBridgeToHost<Methods extends Functions<Methods>>(
  contract: MethodContract<JsonMethods<Methods>, unknown>,
  link: HostLink = hostLink,
): JsonCalls<Methods> {
  const channel = new MethodChannel(contract, link)
  return callsByName(async (method, [request]) => {
    const answer = await channel.invokeMethod<string | null>(method, JSON.stringify(request))
    // Methods without a result answer no text.
    return answer === null ? undefined : JSON.parse(answer)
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

/**
 * Carries out what the host asks of the app. What it reports beyond that is no failure: it gets an
 * empty answer.
 */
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

/**
 * Carries out what the app asks of its host. Some bridges announce themselves before their first
 * call.
 */
export function serveBridge<HostMethods>(
  contract: MethodContract<HostMethods, unknown>,
  link: HostLink,
  handlers: MethodHandlers<HostMethods>,
): void {
  serveByName(contract, link, { _connectReady() {}, ...handlers }, (value) => [value])
}

/** A proxy that has every method that is asked of it, and passes its calls to `call`. */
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
 * Own methods only: inherited ones, such as those of the prototype, cannot be called from outside.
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
