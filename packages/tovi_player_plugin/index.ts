/** A player for films of the phone that also gives single pictures, as the pages for cropping need. */

export { VideoPlayer } from '#packages/tovi_player_plugin/video_player.tsx'
export {
  VideoPlayerController,
  type VideoPlayerValue,
} from '#packages/tovi_player_plugin/video_player_controller.ts'
