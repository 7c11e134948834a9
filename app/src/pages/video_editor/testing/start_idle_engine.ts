import { connectHost, linkPair } from '#platform/host_link.ts'
import { serveAppCalls } from '#platform/rpc.ts'
import { VideoEditorChannel } from '#proto/gen/video_editor_pb.js'

/** Connects a host for tests whose engine accepts every project, and does nothing with it. */
export function startIdleEngine(): void {
  const [app, host] = linkPair()
  connectHost(app)
  serveAppCalls(host, [{ name: VideoEditorChannel.typeName, call: async () => null }])
}
