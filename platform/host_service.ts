/**
 * Services of the host as plain objects: a contract is an interface of asynchronous methods, the
 * app calls it, the host implements it, and each call travels over the contract's own channel.
 */

import { callsByName, serveByName } from '#platform/bridge.ts'
import { type HostLink, hostLink } from '#platform/host_link.ts'
import { MethodChannel } from '#platform/method_channel.ts'

declare const service: unique symbol

/** The name of a service's channel, whose type knows the service. Both sides import the same one. */
export type ServiceContract<Service> = string & { readonly [service]: Service }

/** The types that can be serialized: asynchronous methods only. Missing values arrive as null. */
type AsynchronousMethods<T> = {
  [K in keyof T]: T[K] extends (...values: infer _) => Promise<unknown> ? T[K] : never
}

export const serviceContract = <Service extends AsynchronousMethods<Service>>(name: string) =>
  name as ServiceContract<Service>

/** The client: a proxy for the service. */
export function hostService<Service>(
  contract: ServiceContract<Service>,
  link: HostLink = hostLink,
): Service {
  const channel = new MethodChannel(contract, link)
  return callsByName((method, values) => channel.invokeMethod(method, values))
}

/** The server: dispatches the calls to the implementation. */
export function serveHostService<Service>(
  contract: ServiceContract<Service>,
  link: HostLink,
  methods: NoInfer<Service> & object,
): void {
  serveByName(contract, link, methods, (values) => (Array.isArray(values) ? values : []))
}
