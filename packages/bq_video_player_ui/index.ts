/** Views that play films, and the players that they share. */

export type { VideoPlayerDelegate } from '#packages/bq_video_player_ui/src/video_player_delegate.ts'
export {
  useVideoPlayerManager,
  VideoPlayerManager,
  VideoPlayerManagerController,
} from '#packages/bq_video_player_ui/src/video_player_manager.tsx'
export type {
  BQVideoPlayerUIConfig,
  BQVideoPlayerVideoInfo,
  PlayerFit,
} from '#packages/bq_video_player_ui/src/video_player_ui_config.ts'
export {
  BQVideoPlayerUIController,
  type ControllerOptions,
} from '#packages/bq_video_player_ui/src/video_player_ui_controller.ts'
export {
  VideoPlayerWidget,
  type VideoPlayerWidgetProps,
} from '#packages/bq_video_player_ui/src/video_player_widget.tsx'
export { VideoTexture } from '#packages/bq_video_player_ui/video_texture.tsx'
