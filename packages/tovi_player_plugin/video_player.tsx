import type { VideoPlayerController } from '#packages/tovi_player_plugin/video_player_controller.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { Texture } from '#toolkit/texture.tsx'

/** The controller's picture, stretched to the box around it. */
export function VideoPlayer({ controller }: { controller: VideoPlayerController }) {
  const { textureId } = useNotifier(controller.value)
  return textureId === null ? null : <Texture id={textureId} />
}
