/**
 * The services of the message schemas as typed calls between the app and its host. The app's calls
 * travel on one channel and the host's on another; on both a call is named "service/method" and
 * carries messages in their binary form.
 */

import {
  create,
  type DescMessage,
  type DescService,
  fromBinary,
  type MessageInitShape,
  type MessageShape,
  toBinary,
} from '@bufbuild/protobuf'
import type { HostLink } from '#platform/host_link.ts'
import { MethodChannel, MissingPluginException } from '#platform/method_channel.ts'
import { decodeEnvelope, encodeMethodCall, encodeSuccess } from '#platform/standard_codec.ts'

/** The channel of the app's calls, and that of the host's. */
export const appCallsChannel = 'Vela2Native'
export const hostCallsChannel = 'Native2Vela'

/** The calls of a service. `NoReply` is null where a call may be answered without a message. */
export type RpcClient<Service extends DescService, NoReply extends null = never> = {
  readonly [Name in keyof Service['method']]: (
    request?: MessageInitShape<Service['method'][Name]['input']>,
  ) => Promise<MessageShape<Service['method'][Name]['output']> | NoReply>
}

/** The handlers for the calls of a service. */
export type RpcMethods<Service extends DescService> = {
  readonly [Name in keyof Service['method']]: RpcMethod<
    Service['method'][Name]['input'],
    Service['method'][Name]['output']
  >
}

type RpcMethod<Input extends DescMessage, Output extends DescMessage> = (
  request: MessageShape<Input>,
) => Answer<Output> | Promise<Answer<Output>>

// biome-ignore lint/suspicious/noConfusingVoidType: most methods answer nothing and return nothing
type Answer<Output extends DescMessage> = MessageInitShape<Output> | undefined | void

/** The dispatch table of a service: its methods by name. */
export interface RpcService {
  readonly name: string
  /** Null where the method gave no answer. */
  call(method: string, request: Uint8Array): Promise<Uint8Array | null>
}

export function rpcClient<Service extends DescService, NoReply extends null = never>(
  service: Service,
  call: (method: string, request: Uint8Array) => Promise<Uint8Array | NoReply>,
): RpcClient<Service, NoReply> {
  const methods = service.methods.map(({ name, localName, input, output }) => [
    localName,
    async (request?: MessageInitShape<typeof input>) => {
      const reply = await call(
        `${service.typeName}/${name}`,
        toBinary(input, create(input, request)),
      )
      return reply && fromBinary(output, reply)
    },
  ])
  return Object.fromEntries(methods)
}

export function rpcService<Service extends DescService>(
  service: Service,
  methods: Partial<RpcMethods<Service>>,
): RpcService {
  return {
    name: service.typeName,
    async call(name, request) {
      const description = service.methods.find((method) => method.name === name)
      const method = description && methods[description.localName]
      if (!method) throw new RangeError(`Unknown method: ${name}`)
      const message = fromBinary(description.input, request)
      const answer = await method.call(methods, message as Parameters<typeof method>[0])
      return answer ? toBinary(description.output, create(description.output, answer)) : null
    },
  }
}

/** The host's side of the app's calls. Replaces the services that were served on this link. */
export function serveAppCalls(link: HostLink, services: readonly RpcService[]): void {
  new MethodChannel(appCallsChannel, link).setMethodCallHandler(async (call) => {
    const [serviceName, method = ''] = call.method.split('/')
    const service = services.find(({ name }) => name === serviceName)
    if (!service) throw new MissingPluginException(`there is no service "${serviceName}"`)
    return (await service.call(method, call.arguments as Uint8Array)) ?? new Uint8Array()
  })
}

/** The host's calls to a service of the app. The app answers reports, and calls that fail, with null. */
export function appService<Service extends DescService>(
  service: Service,
  link: HostLink,
): RpcClient<Service, null> {
  return rpcClient(service, async (method, request) => {
    const call = encodeSuccess(encodeMethodCall(method, request))
    const reply = await link.send(hostCallsChannel, call)
    return reply && (decodeEnvelope(reply) as Uint8Array | null)
  })
}
