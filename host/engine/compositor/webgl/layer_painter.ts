/** Draws layers, with a specialized shader program for each kind of them. */

import type { Quad } from '#host/engine/compositor/quad.ts'
import type { Layer } from '#host/engine/compositor/scene.ts'
import type { FilterLut } from '#host/engine/compositor/webgl/filter_lut.ts'
import {
  type LayerKind,
  layerFragment,
  layerVertex,
} from '#host/engine/compositor/webgl/layer_shader.ts'
import { makeProgram, type Program, type Value } from '#host/engine/compositor/webgl/program.ts'
import type { PictureTexture } from '#host/engine/compositor/webgl/video_texture.ts'

export interface PlacedPicture {
  readonly layer: Layer
  readonly picture: PictureTexture
  readonly filter: FilterLut | null | undefined
  readonly quad: Quad
}

export class LayerPainter {
  private readonly programs = new Map<string, Program>()

  constructor(private readonly gl: WebGL2RenderingContext) {}

  /** `smaller`: pixels of the frame for one of the render target. */
  draw({ layer, picture, filter, quad }: PlacedPicture, smaller: number): void {
    const { gl } = this
    const { planes, conversion } = picture
    // YUV planes carry no alpha and their shader writes 1, so without a mask nothing below can
    // show through and blending is not needed.
    const isOpaque = conversion !== null && !layer.hasMask
    // `shrinking * smaller` counts picture pixels per pixel of the target: a shrinking of 0.5 in a
    // backdrop at an eighth gives 4, which is over 2, so four samples are taken.
    const kind = {
      conversion,
      hasMask: layer.hasMask,
      lutSide: filter?.side ?? null,
      isSmall: conversion !== null && quad.shrinking * smaller > 2,
    }
    const { place, part } = quad
    const values: Record<string, Value> = { place, part }
    // In the order of `planes`, since textures are matched to uniforms by index.
    const names = conversion ? ['luma', 'chromaU', 'chromaV'] : ['image']
    for (const [index, plane] of planes.entries()) values[names[index] ?? ''] = plane
    if (filter) {
      Object.assign(values, { lut: filter.texture, filterStrength: layer.filter?.strength ?? 0 })
    }
    if (isOpaque) gl.disable(gl.BLEND)
    else gl.enable(gl.BLEND)
    this.program(kind).draw(values)
  }

  private program(kind: LayerKind): Program {
    // The key includes the numbers of the conversion, as they are constants in the shader: videos
    // with different matrices get different programs. It relies on `kind` listing its fields in
    // the same order each time.
    const key = JSON.stringify(kind)
    const program = this.programs.get(key) ?? makeProgram(this.gl, layerVertex, layerFragment(kind))
    this.programs.set(key, program)
    return program
  }
}
