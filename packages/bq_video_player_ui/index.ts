/** Views that play films, and the players that they share. */

export {
  VideoPlayerManager,
  VideoPlayerManagerController,
} from '#packages/bq_video_player_ui/src/video_player_manager.tsx'
export type {
  BQVideoPlayerUIConfig,
  BQVideoPlayerVideoInfo,
} from '#packages/bq_video_player_ui/src/video_player_ui_config.ts'
export { BQVideoPlayerUIController } from '#packages/bq_video_player_ui/src/video_player_ui_controller.ts'
export { VideoPlayerWidget } from '#packages/bq_video_player_ui/src/video_player_widget.tsx'
export { VideoTexture } from '#packages/bq_video_player_ui/video_texture.tsx'
