/** The live module: enters live rooms for the app, and speaks there in its user's name. */

import type { DeviceService } from '#host/device/device_context.ts'
import { callLiveServer } from '#host/device/native/live_client.ts'
import { RoomSession } from '#host/device/native/room_session.ts'
import { reportsToApp, serveBridge } from '#platform/bridge.ts'
import { toJson } from '#platform/channel_contract.ts'
import { liveRoomChannel, liveRoomErrors, type PlaybackManifest } from '#platform/live_room.ts'
import { appService } from '#platform/rpc.ts'
import { PlatformException } from '#platform/standard_codec.ts'
import { NTFChannel } from '#proto/gen/notification_pb.js'

export const serveLiveRooms: DeviceService = (context, link) => {
  const reports = reportsToApp(liveRoomChannel, link)
  const app = appService(NTFChannel, link)
  // At most one session for each author: a new `startPlay` takes the place of the one before.
  const sessions = new Map<string, RoomSession>()

  async function loggedInUser(): Promise<string> {
    // Asked anew for each call that needs it, so a login or logout in the app counts from the next
    // call on.
    const userId = (await app.getUserInfo())?.info.userId
    if (!userId) throw new PlatformException(liveRoomErrors.notLoggedIn, 'nobody is logged in')
    return userId
  }

  serveBridge(liveRoomChannel, link, {
    async startPlay([bizType, authorId]) {
      const before = sessions.get(authorId)
      // The old session leaves before the new one enters, and hands over its `lastTime`, so that
      // the new one can go on from there rather than repeat comments.
      before?.leave()
      const session = new RoomSession(
        authorId,
        context,
        ({ kind, signalType, content }) =>
          reports.onLiveEvent([bizType, kind, signalType, JSON.stringify(content)]),
        before?.lastTime,
      )
      // Stored before the waits below, so that a `stopPlay` during them finds this session and
      // makes it leave.
      sessions.set(authorId, session)
      return toJson(await session.enter(await loggedInUser()))
    },

    stopPlay([, authorId]) {
      sessions.get(authorId)?.leave()
      // Forgets `lastTime` as well: a later `startPlay` begins without it. An author without a
      // session is no error.
      sessions.delete(authorId)
    },

    async comment([, authorId, , content]) {
      // Needs a login but no session. The call ends with the page, not when the room is left.
      const userId = await loggedInUser()
      const comment = { authorId, userId, content }
      await callLiveServer('/rooms/comment', comment, context, context.pageGone)
    },

    async getPlaybackInfo([, liveId]) {
      const { clipUrl: url } = await callLiveServer<{ readonly clipUrl: string }>(
        '/recordings',
        { liveId },
        context,
        context.pageGone,
      )
      // The app expects a manifest of several levels, so the single address is wrapped in one set
      // with one representation, then turned into text inside the outer JSON.
      const manifest: PlaybackManifest = { adaptationSet: [{ representation: [{ url }] }] }
      return toJson({ adaptive_manifest: toJson(manifest) })
    },
  })
}
