/** Calls between the app and its host as typed services of the message schemas. */

export { createRpcClient } from '#packages/plumo_grpcx/rpc_vela_client.ts'
export { addService } from '#packages/plumo_grpcx/rpc_vela_server.ts'
