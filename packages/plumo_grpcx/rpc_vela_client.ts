/** Typed calls of the app to the services of its host. */

import type { DescService } from '@bufbuild/protobuf'
import { MethodChannel } from '#platform/method_channel.ts'
import { appCallsChannel, type RpcClient, rpcClient } from '#platform/rpc.ts'

const host = new MethodChannel(appCallsChannel)

/** A call fails as the host's does, and also when the reply holds no message. There is no time-out. */
export function createRpcClient<Service extends DescService>(service: Service): RpcClient<Service> {
  return rpcClient<Service>(service, async (method, request) => {
    const reply = await host.invokeMethod(method, request)
    if (reply instanceof Uint8Array) return reply
    throw new TypeError(`the reply to "${method}" holds no message`)
  })
}
