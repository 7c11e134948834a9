/**
 * Services of the host as plain objects: a contract is an interface of asynchronous methods, the
 * app calls it, the host implements it, and each call travels over the contract's own channel.
 */

import { type HostLink, hostLink } from '#platform/host_link.ts'
import { MethodChannel, MissingPluginException } from '#platform/method_channel.ts'
import type { CodecValue } from '#platform/standard_codec.ts'

/** What can travel: asynchronous methods only. Missing values arrive as null. */
export type ServiceContract<T> = {
  [K in keyof T]: T[K] extends (...values: infer _) => Promise<unknown> ? T[K] : never
}

/** The app's side of a contract. */
export function hostService<T extends ServiceContract<T>>(
  channelName: string,
  link: HostLink = hostLink,
): T {
  const channel = new MethodChannel(channelName, link)
  return new Proxy({} as T, {
    get: (methods, name) => {
      if (typeof name !== 'string' || name === 'then') return undefined
      const made = Reflect.get(methods, name)
      if (made) return made
      const method = (...values: CodecValue[]) => channel.invokeMethod(name, values)
      Reflect.set(methods, name, method)
      return method
    },
  })
}

/** The host's side of a contract: only the methods named here can be called from outside. */
export function serveHostService<T extends ServiceContract<T>>(
  channelName: string,
  link: HostLink,
  service: T,
  methods: readonly (keyof T & string)[],
): void {
  new MethodChannel(channelName, link).setMethodCallHandler(({ method, arguments: values }) => {
    const known = methods.find((name) => name === method)
    if (!known) throw new MissingPluginException(`"${channelName}" has no "${method}"`)
    const call = service[known] as (...values: unknown[]) => Promise<unknown>
    return call.apply(service, Array.isArray(values) ? values : [])
  })
}
