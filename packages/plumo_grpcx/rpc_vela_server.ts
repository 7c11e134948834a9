/** The services of the app that its host calls, mostly to report progress. */

import type { DescService } from '@bufbuild/protobuf'
import { hostLink } from '#platform/host_link.ts'
import { hostCallsChannel, type RpcMethods, type RpcService, rpcService } from '#platform/rpc.ts'
import {
  decodeEnvelope,
  decodeMethodCall,
  encodeSuccess,
  PlatformException,
} from '#platform/standard_codec.ts'

const services = new Map<string, RpcService>()

/** Serves a service for as long as the app runs. The first one of a name stays. */
export function addService<Service extends DescService>(
  service: Service,
  methods: RpcMethods<Service>,
): void {
  if (services.has(service.typeName)) {
    console.log('service exist')
    return
  }
  if (services.size === 0) hostLink.setHandler(hostCallsChannel, answer)
  services.set(service.typeName, rpcService(service, methods))
}

/** A call that fails is answered with an empty reply. */
async function answer(message: Uint8Array | null): Promise<Uint8Array | null> {
  const call = message && readCall(message)
  if (!call) return null
  try {
    const reply = await services.get(call.service)?.call(call.method, call.request)
    return reply ? encodeSuccess(reply) : null
  } catch (error) {
    reportError(error)
    return null
  }
}

function readCall(message: Uint8Array) {
  try {
    const call = decodeMethodCall(decodeEnvelope(message) as Uint8Array)
    const [service, method, ...rest] = call.method.split('/')
    if (!service || !method || rest.length > 0) {
      throw new RangeError(`invalid method format: ${call.method}`)
    }
    return { service, method, request: call.arguments as Uint8Array }
  } catch (error) {
    const reason = error instanceof PlatformException ? `${error.message} error` : 'exception'
    console.log(`${hostCallsChannel}: ${reason}`)
    return null
  }
}
