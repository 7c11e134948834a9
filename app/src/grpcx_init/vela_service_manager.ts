/** Answers the host's calls to the running app. */

import { addService } from '#packages/plumo_grpcx/index.ts'
import { NTFChannel } from '#proto/gen/notification_pb.js'
import { unawaited } from '#toolkit/unawaited.ts'

export interface RunningApp {
  /** Opens a page of the app or of the web. */
  openUrl(url: string): Promise<unknown>
  /** Undefined without a login. */
  currentUserId(): string | undefined
}

export function initVelaService({ openUrl, currentUserId }: RunningApp): void {
  addService(NTFChannel, {
    notificationQRouter({ info }) {
      const open = async () => openUrl(info.url ?? '')
      unawaited(open(), 'opening a page for the host')
      return { enable: true }
    },
    getUserInfo() {
      const userId = currentUserId()
      return userId ? { info: { userId } } : undefined
    },
  })
}
