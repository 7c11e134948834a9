/** Live lessons: the host's live rooms, what happens in them, and their recordings. */

export type { LiveInfo, LivePlaybackInfo } from '#packages/tovi_live/model/live_info.ts'
export { ToviLive, type ToviLiveEventListener } from '#packages/tovi_live/room/tovi_live.ts'
export type { ToviLiveAudienceRoom } from '#packages/tovi_live/room/tovi_live_audience_room.ts'
export type { LiveEvent } from '#packages/tovi_live/signal/live_event.ts'
export type { CommentActionSignal } from '#packages/tovi_live/signal/live_signals.ts'
