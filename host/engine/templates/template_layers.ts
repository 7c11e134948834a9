/**
 * The layout of a template: where its layers lie in the frame, and when they are visible. Each
 * template brings it in a file of its own, "layers.json", which only the engine reads.
 */

import { files } from '#platform/files.ts'
import type { Size } from '#proto/size.ts'

/** All times are seconds, all lengths pixels of the frame. */
export interface TemplateLayers extends Size {
  readonly duration: number
  /** In z-order, the lowest first. */
  readonly layers: readonly TemplateLayer[]
}

export interface TemplateLayer extends Size {
  readonly refId: string
  /**
   * The upper left corner before rotation; the layer is rotated about its centre by so many
   * degrees.
   */
  readonly x: number
  readonly y: number
  readonly turn?: number
  readonly times: readonly (readonly [start: number, end: number])[]
  /** The template's own picture in this layer: a file of its folder. */
  readonly picture: string
  /** A text of the template that the user may change. All other layers are slots to fill. */
  readonly textId?: string
  /** Shows all of the user's clip, however long it is. */
  readonly timeAdapt?: boolean
  readonly requireFace?: boolean
}

export async function readLayers(templateFolder: string): Promise<TemplateLayers> {
  const template: TemplateLayers = JSON.parse(await files.readText(`${templateFolder}/layers.json`))
  const stranger = template.layers.find(({ picture }) => !/^([\w-]+\/)*[\w-]+\.\w+$/.test(picture))
  if (stranger) throw new Error(`"${stranger.picture}" is no file of a template`)
  return template
}
