import type { ComponentProps } from 'react'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { VyImage } from '#packages/plumo_image/index.ts'

const silhouette = imgNoX('me_icon_placeholder')

/** A user's picture. A silhouette stands for one that is missing, or that has not loaded. */
export function Portrait({
  src,
  style,
  ...others
}: Omit<ComponentProps<typeof VyImage>, 'src'> & { src: string | null }) {
  const background = `center / cover url("${silhouette}")`
  return <VyImage {...others} src={src ?? silhouette} style={{ background, ...style }} />
}
