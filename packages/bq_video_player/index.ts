/** Films and live streams on the phone's players. */

export {
  BQVideoPlayer,
  type BQVPlayerType,
  type Film,
} from '#packages/bq_video_player/src/bq_video_player.ts'
export {
  aspectRatioOf,
  type BQVideoPlayerValue,
  initialPlayerValue,
} from '#packages/bq_video_player/src/bqv_player_defines.ts'
