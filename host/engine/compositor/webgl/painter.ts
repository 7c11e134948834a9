/** The compositor's WebGL renderer: draws the steps of a scene into a frame. */

import type { EffectPart } from '#host/engine/compositor/effect_script.ts'
import { coveringQuad, narrowed, quadOf } from '#host/engine/compositor/quad.ts'
import type { Fade, Layer, Scene, Transition } from '#host/engine/compositor/scene.ts'
import { BackdropPainter } from '#host/engine/compositor/webgl/backdrop_painter.ts'
import { EffectPainter } from '#host/engine/compositor/webgl/effect_painter.ts'
import { fadeFragment, frameVertex } from '#host/engine/compositor/webgl/frame_shaders.ts'
import { LayerPainter } from '#host/engine/compositor/webgl/layer_painter.ts'
import { makeProgram, prepareContext } from '#host/engine/compositor/webgl/program.ts'
import type { SceneFiles } from '#host/engine/compositor/webgl/scene_files.ts'
import { drawOn, type Surface, Surfaces } from '#host/engine/compositor/webgl/surfaces.ts'
import { TransitionPainter } from '#host/engine/compositor/webgl/transition_painter.ts'
import type { Size } from '#proto/size.ts'

/** An effect's script may have several parts, one after the other. */
interface EffectStep {
  readonly kind: 'part'
  readonly part: EffectPart
  readonly seconds: number
}

/**
 * Hands the steps to the painters in scene order, so later ones lie on top. The painters share one
 * context, whose state carries over: each drawing step binds its target and sets blending itself
 * instead of relying on the step before.
 */
export class Painter {
  private readonly surfaces: Surfaces
  private readonly layers: LayerPainter
  private readonly backdrops: BackdropPainter
  private readonly transitions: TransitionPainter
  private readonly effects: EffectPainter
  private readonly fades

  constructor(private readonly gl: WebGL2RenderingContext) {
    prepareContext(gl)
    this.surfaces = new Surfaces(gl)
    this.layers = new LayerPainter(gl)
    // Built after the surfaces and the layer painter, because it shares them.
    this.backdrops = new BackdropPainter(gl, this.surfaces, this.layers)
    this.transitions = new TransitionPainter(gl)
    this.effects = new EffectPainter(gl)
    this.fades = makeProgram(gl, frameVertex, fadeFragment)
  }

  /** An off-screen framebuffer, for those who only want the pixels. */
  get frame(): Surface {
    return this.surfaces.get('frame')
  }

  /** Synchronous, so that no half-drawn frame is presented. */
  paint(scene: Scene, files: SceneFiles, target = this.surfaces.canvas): void {
    const { gl, surfaces } = this
    const steps = scene.steps.flatMap((step): (Layer | Transition | Fade | EffectStep)[] => {
      if (step.kind !== 'effect') return [step]
      // An effect whose script is not in `files` yields no parts and drops out; the parts of one
      // effect all get its time.
      const parts = files.effects.get(step.path) ?? []
      return parts.map((part) => ({ kind: 'part', part, seconds: step.seconds }))
    })
    // Ping-pong buffers: an effect cannot read the surface that it draws into.
    let read = surfaces.get('read')
    let written = surfaces.get('written')
    // Up to the last part everything is drawn off-screen, as a later effect has to read it.
    // Without parts the index is -1 and all goes straight to the target.
    const lastPart = steps.findLastIndex(({ kind }) => kind === 'part')
    let surface: Surface = lastPart < 0 ? target : written
    // Only the first surface needs clearing here: each effect covers the whole of the next one
    // with opaque pixels.
    this.clear(surface)
    for (const [index, step] of steps.entries()) {
      switch (step.kind) {
        case 'layer':
          this.drawLayer(step, scene, files, surface)
          break
        case 'transition':
          this.drawTransition(step, scene, files, surface)
          break
        case 'fade':
          this.drawFade(step, surface)
          break
        case 'part':
          ;[read, written] = [written, read]
          // Take layer, part, layer, part, fade: the first layer goes into one buffer, the first
          // part reads it and fills the other, the second layer is drawn on top of that, the last
          // part reads the sum and fills the target, and the fade lands on the target too.
          surface = index === lastPart ? target : written
          drawOn(gl, surface)
          gl.disable(gl.BLEND)
          this.effects.draw(step.part, step.seconds, read)
          break
      }
    }
  }

  private clear(surface: Surface): void {
    const { gl } = this
    drawOn(gl, surface)
    gl.clearColor(0, 0, 0, 1)
    gl.clear(gl.COLOR_BUFFER_BIT)
  }

  private drawLayer(layer: Layer, frame: Size, files: SceneFiles, surface: Surface): void {
    const { gl } = this
    const picture = files.pictures.get(layer.picture.reader)
    // Without a loaded picture the layer is skipped, and what lies below stays visible.
    if (!picture) return
    const filter = layer.filter && files.filters.get(layer.filter.path)
    const whole = quadOf(layer, picture.stored, frame)
    // The visible bounds are only used for layers that are neither cropped nor rotated.
    const isPlain = layer.picture.rotation === 0 && layer.fit === 'contain'
    const quad = isPlain && picture.visible ? narrowed(whole, picture.visible) : whole
    // The backdrop has to be painted before the layer, and only where the quad leaves part of the
    // frame free, which spares the blur passes otherwise.
    if (layer.backdrop && !quad.coversFrame) {
      const covering = coveringQuad(layer, picture.stored, frame)
      this.backdrops.draw({ layer, picture, filter, quad: covering }, layer.backdrop, surface)
    }
    drawOn(gl, surface)
    // A frame 1920 wide on a surface 960 wide gives 2.
    this.layers.draw({ layer, picture, filter, quad }, frame.width / surface.width)
  }

  private drawTransition(
    transition: Transition,
    frame: Size,
    files: SceneFiles,
    surface: Surface,
  ): void {
    const { gl, surfaces } = this
    // These two surfaces are reused by every transition, so each is cleared before its layer; a
    // side whose picture is missing stays black.
    const [from, to] = [surfaces.get('from'), surfaces.get('to')]
    this.clear(from)
    this.drawLayer(transition.from, frame, files, from)
    this.clear(to)
    this.drawLayer(transition.to, frame, files, to)
    drawOn(gl, surface)
    gl.disable(gl.BLEND)
    this.transitions.draw(transition, from, to)
  }

  private drawFade({ colour, opacity }: Fade, surface: Surface): void {
    const { gl } = this
    // Premultiplied: white at opacity 0.4 is 0.4 in all four channels. Any colour other than white
    // is drawn as black.
    const light = colour === 'white' ? opacity : 0
    drawOn(gl, surface)
    gl.enable(gl.BLEND)
    this.fades.draw({ shade: [light, light, light, opacity] })
  }
}
