/** The live module: enters live rooms for the app, and speaks there in its user's name. */

import type { DeviceService } from '#host/device/device_context.ts'
import { askLiveServer } from '#host/device/native/live_client.ts'
import { RoomVisit } from '#host/device/native/room_session.ts'
import { reportsToApp, serveBridge } from '#platform/bridge.ts'
import { toJson } from '#platform/channel_contract.ts'
import { liveRoomChannel, liveRoomErrors, type PlaybackManifest } from '#platform/live_room.ts'
import { appService } from '#platform/rpc.ts'
import { PlatformException } from '#platform/standard_codec.ts'
import { NTFChannel } from '#proto/gen/notification_pb.js'

export const serveLiveRooms: DeviceService = (context, link) => {
  const reports = reportsToApp(liveRoomChannel, link)
  const app = appService(NTFChannel, link)
  const visits = new Map<string, RoomVisit>()

  async function loggedInUser(): Promise<string> {
    const userId = (await app.getUserInfo())?.info.userId
    if (!userId) throw new PlatformException(liveRoomErrors.notLoggedIn, 'nobody is logged in')
    return userId
  }

  serveBridge(liveRoomChannel, link, {
    async startPlay([bizType, authorId]) {
      const before = visits.get(authorId)
      before?.leave()
      const visit = new RoomVisit(
        authorId,
        context,
        ({ kind, signalType, content }) =>
          reports.onLiveEvent([bizType, kind, signalType, JSON.stringify(content)]),
        before?.lastTime,
      )
      visits.set(authorId, visit)
      await loggedInUser()
      return toJson(await visit.enter())
    },

    stopPlay([, authorId]) {
      visits.get(authorId)?.leave()
      visits.delete(authorId)
    },

    async comment([, authorId, , content]) {
      const userId = await loggedInUser()
      const comment = { authorId, userId, content }
      await askLiveServer('/rooms/comment', comment, context, context.pageGone)
    },

    async getPlaybackInfo([, liveId]) {
      const { clipUrl: url } = await askLiveServer<{ readonly clipUrl: string }>(
        '/recordings',
        { liveId },
        context,
        context.pageGone,
      )
      const manifest: PlaybackManifest = { adaptationSet: [{ representation: [{ url }] }] }
      return toJson({ adaptive_manifest: toJson(manifest) })
    },
  })
}
