import { useSyncExternalStore } from 'react'
import type { BQVideoPlayerValue } from '#packages/bq_video_player/index.ts'
import type { Notifier } from '#toolkit/notifier.ts'
import { Texture } from '#toolkit/texture.tsx'

/** The bare picture of a player, stretched to the box around it. */
export function VideoTexture({
  player,
}: {
  player: { readonly value: Notifier<BQVideoPlayerValue> }
}) {
  const textureId = useSyncExternalStore(player.value.listen, () => player.value.value.textureId)
  return textureId === null ? null : <Texture id={textureId} />
}
