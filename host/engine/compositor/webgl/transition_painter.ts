/** Draws the transition from one clip's frame to the next one's. */

import type { Transition } from '#host/engine/compositor/scene.ts'
import { makeProgram, type Program } from '#host/engine/compositor/webgl/program.ts'
import type { ReadableSurface } from '#host/engine/compositor/webgl/surfaces.ts'
import { type TransitionLook, transitionLooks } from '#host/engine/compositor/webgl/transitions.ts'
import { VideoTransitionType } from '#proto/gen/engine/clip_pb.js'

/** GLSL ES 1.00, in which the collection of shaders is written. */
const vertex = `
attribute vec2 corner;
varying vec2 at;
void main() {
  at = corner;
  gl_Position = vec4(corner * 2.0 - 1.0, 0.0, 1.0);
}`

/**
 * The transition's source stands after the helpers and uniforms that it may use, and has to define
 * `transition(vec2)` for `main`.
 */
const fragment = (transition: string) => `
precision highp float;
varying vec2 at;
uniform sampler2D from, to;
uniform float progress, ratio;
vec4 getFromColor(vec2 uv) { return texture2D(from, uv); }
vec4 getToColor(vec2 uv) { return texture2D(to, uv); }
${transition}
void main() { gl_FragColor = transition(at); }`

export class TransitionPainter {
  /** Compiled programs by their shaders, which several transitions share. */
  private readonly programs = new Map<string, Program>()

  constructor(private readonly gl: WebGL2RenderingContext) {}

  /**
   * Draws into whatever framebuffer is bound, so the target has to be chosen with `drawOn` first.
   * It must be neither `from` nor `to`, as WebGL refuses to read a texture that is being drawn
   * into.
   */
  draw({ type, progress }: Transition, from: ReadableSurface, to: ReadableSurface): void {
    const { shader, values } = this.look(type)
    const program = this.programs.get(shader) ?? makeProgram(this.gl, vertex, fragment(shader))
    this.programs.set(shader, program)
    const ratio = from.width / from.height
    // Names that the shader does not use have no setter and are skipped, so `ratio` can be passed
    // to each shader.
    program.draw({ ...values, from: from.texture, to: to.texture, progress, ratio })
  }

  /** Unknown transitions cross-fade. */
  private look(type: VideoTransitionType): TransitionLook {
    // The cast holds as long as `transitionLooks` has an entry for `MIX`.
    return (
      transitionLooks.get(type) ?? (transitionLooks.get(VideoTransitionType.MIX) as TransitionLook)
    )
  }
}
