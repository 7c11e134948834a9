/** Applies a video effect to a whole frame: a fragment shader for each kind of effect. */

import type { EffectKind, EffectPart } from '#host/engine/compositor/effect_script.ts'
import { frameVertex } from '#host/engine/compositor/webgl/frame_shaders.ts'
import { makeProgram, type Program } from '#host/engine/compositor/webgl/program.ts'
import type { ReadableSurface } from '#host/engine/compositor/webgl/surfaces.ts'

/** GLSL functions that return the colour of a pixel. `beat` falls from 1 to 0 with each beat. */
const shaders: Readonly<Record<EffectKind, string>> = {
  shake: `
    vec2 way = vec2(random(vec2(tick, 1.0)), random(vec2(tick, 2.0))) - 0.5;
    return frameAt((at - 0.5) * (1.0 - 0.12 * strength) + 0.5 + way * 0.1 * strength);`,
  pulse: `return frameAt((at - 0.5) * (1.0 - 0.3 * strength * beat) + 0.5);`,
  soul: `
    vec2 p = (at - 0.5) / (1.0 + (1.0 - beat) * (0.3 + strength)) + 0.5;
    return mix(frameAt(at), frameAt(p), 0.5 * strength * beat);`,
  splitColours: `
    vec2 apart = vec2(0.04 * strength * (0.4 + 0.6 * beat), 0.0);
    return vec3(frameAt(at - apart).r, frameAt(at).g, frameAt(at + apart).b);`,
  glitch: `
    float stripe = floor(at.y * 24.0);
    float isOff = step(1.0 - 0.5 * strength * beat, random(vec2(stripe, tick)));
    vec2 p = at + vec2((random(vec2(tick, stripe)) - 0.5) * 0.3 * isOff, 0.0);
    return vec3(frameAt(p - vec2(0.01, 0.0) * isOff).r, frameAt(p).g, frameAt(p).b);`,
  flash: `return mix(frameAt(at), vec3(1.0), strength * beat * beat);`,
  mirror: `return frameAt(vec2(0.5 - abs(at.x - 0.5), at.y));`,
  tiles: `return frameAt(fract(at * (strength < 0.5 ? 2.0 : 3.0)));`,
  waves: `
    vec2 way = vec2(sin(at.y * 18.0 + seconds * rate * 3.0), cos(at.x * 12.0 + seconds * rate * 2.0));
    return frameAt(at + way * 0.03 * strength);`,
  mosaic: `
    vec2 square = vec2(1.0, ratio) * (0.01 + 0.08 * strength);
    return frameAt((floor(at / square) + 0.5) * square);`,
  blur: `
    vec3 sum = vec3(0.0);
    for (float turn = 0.0; turn < 16.0; turn++) {
      vec2 way = vec2(cos(turn * 2.4), sin(turn * 2.4) * ratio) * sqrt((turn + 0.5) / 16.0);
      sum += frameAt(at + way * 0.04 * strength);
    }
    return sum / 16.0;`,
  oldFilm: `
    float grey = dot(frameAt(at + vec2(0.0, (random(vec2(tick, 4.0)) - 0.5) * 0.01)), luma);
    float grain = (random(floor(at * 400.0) + tick) - 0.5) * 0.25 * strength;
    float scratch = step(0.997, random(vec2(floor(at.x * 300.0), tick))) * 0.3;
    float corners = 1.0 - 1.2 * strength * dot(at - 0.5, at - 0.5);
    return (grey + grain + scratch) * corners * vec3(1.0, 0.94, 0.82);`,
  snow: `
    float flakes = 0.0;
    for (float layer = 1.0; layer <= 4.0; layer++) {
      vec2 p = at * vec2(ratio, 1.0) * layer * 4.0;
      p += vec2(sin(seconds + layer) * 0.3, seconds * rate * (0.5 + 0.2 * layer));
      vec2 cell = floor(p);
      vec2 centre = 0.3 + 0.4 * vec2(random(cell + layer), random(cell.yx + layer * 3.0));
      float isThere = step(1.0 - strength, random(cell + layer * 7.0));
      flakes += smoothstep(0.12, 0.02, distance(fract(p), centre)) * isThere;
    }
    return mix(frameAt(at), vec3(1.0), min(flakes, 1.0) * 0.9);`,
  sparkle: `
    vec2 p = at * vec2(ratio, 1.0) * 9.0;
    vec2 cell = floor(p);
    vec2 way = abs(fract(p) - 0.25 - 0.5 * vec2(random(cell), random(cell.yx + 5.0)));
    float phase = fract(seconds * rate * 0.5 + random(cell + 9.0));
    float light = sin(phase * 3.14159) * step(1.0 - 0.7 * strength, random(cell + 2.0));
    float star = 0.004 / (way.x * way.y * 12.0 + dot(way, way) + 0.003);
    return frameAt(at) + vec3(1.0, 0.95, 0.75) * min(star * light * light, 1.0);`,
}

/**
 * Wraps the body of an effect in `changed`, where it finds the uniforms, `at`, `frameAt`, `random`
 * and `luma` in scope and must return a colour. `main` derives the timing: 1.3 seconds at a rate
 * of 2 make 2.6 beats, so `beat` is 0.4 and `tick` is 10. `tick` steps four times per beat, and
 * noise seeded with it alone holds still in between. `random` is a pure hash of its seed, so the
 * same time gives the same noise. The result is clamped, so an effect may overshoot 1, as
 * `sparkle` can.
 */
const fragment = (effect: string) => `#version 300 es
precision highp float;
in vec2 at;
out vec4 colour;
uniform sampler2D frame;
uniform float strength, rate, seconds, ratio;
const vec3 luma = vec3(0.2126, 0.7152, 0.0722);
vec3 frameAt(vec2 at) { return texture(frame, at).rgb; }
float random(vec2 seed) { return fract(sin(dot(seed, vec2(12.9898, 78.233))) * 43758.5453); }
vec3 changed(float beat, float tick) {${effect}
}
void main() {
  float beats = seconds * rate;
  colour = vec4(clamp(changed(1.0 - fract(beats), floor(beats * 4.0)), 0.0, 1.0), 1.0);
}`

/**
 * Compiles a program the first time its kind of effect is drawn and keeps it. The caller binds the
 * target and turns blending off before `draw`, as nothing here does so; the target must not be the
 * surface behind `frame`, which the shader is reading.
 */
export class EffectPainter {
  /**
   * One program per kind is enough, because strength and rate are uniforms and not part of the
   * source.
   */
  private readonly programs = new Map<EffectKind, Program>()

  constructor(private readonly gl: WebGL2RenderingContext) {}

  /**
   * The picture depends on the arguments alone and carries nothing over from the frame before, so
   * frames may be painted in any order, for example after a jump in time.
   */
  draw({ kind, strength, rate }: EffectPart, seconds: number, frame: ReadableSurface): void {
    // `makeProgram` runs only when the kind is missing from the map, so the first frame with a new
    // effect takes longer.
    const program =
      this.programs.get(kind) ?? makeProgram(this.gl, frameVertex, fragment(shaders[kind]))
    this.programs.set(kind, program)
    // Lets shaders keep shapes square although `at` runs from 0 to 1 on both axes. For 1920 × 1080
    // it is 1.778: `mosaic` at strength 0.5 takes 0.05 of the width and 0.0889 of the height, both
    // 96 pixels.
    const ratio = frame.width / frame.height
    program.draw({ frame: frame.texture, strength, rate, seconds, ratio })
  }
}
