/**
 * How each transition looks: a shader and its values. Most shaders come from the collection
 * "gl-transitions"; those written here keep its form. Each gives the colour of a point, whose
 * origin is the lower left corner, from `getFromColor`, `getToColor`, `progress` and `ratio`.
 */

import bookFlip from 'gl-transitions/transitions/BookFlip.glsl?raw'
import push from 'gl-transitions/transitions/Directional.glsl?raw'
import fade from 'gl-transitions/transitions/fade.glsl?raw'
import closeDownwards from 'gl-transitions/transitions/HorizontalClose.glsl?raw'
import openUpwards from 'gl-transitions/transitions/HorizontalOpen.glsl?raw'
import pageCurl from 'gl-transitions/transitions/InvertedPageCurl.glsl?raw'
import zoom from 'gl-transitions/transitions/SimpleZoom.glsl?raw'
import swirl from 'gl-transitions/transitions/Swirl.glsl?raw'
import closeSideways from 'gl-transitions/transitions/VerticalClose.glsl?raw'
import openSideways from 'gl-transitions/transitions/VerticalOpen.glsl?raw'
import wipeLeft from 'gl-transitions/transitions/wipeLeft.glsl?raw'
import wipeRight from 'gl-transitions/transitions/wipeRight.glsl?raw'
import type { Value } from '#host/engine/compositor/webgl/program.ts'
import { VideoTransitionType } from '#proto/gen/engine/clip_pb.js'

/**
 * Looks may share a shader and differ only in their values: `TransitionPainter` compiles a program
 * once per source text and sets the values again at each draw.
 */
export interface TransitionLook {
  /**
   * GLSL source that defines `transition(vec2 uv)` and has no `main`, which the painter adds. The
   * text itself is the key of the painter's programs and is what `isCrossFade` compares, so a look
   * that uses the text of `fade` counts as a cross-fade whatever its type.
   */
  readonly shader: string
  /**
   * Uniforms by their names in the shader. A misspelt name raises no error: it finds no setter,
   * and the uniform stays as it was. As a program keeps its uniforms between draws, looks that
   * share a shader should all list the same names. If the entry for `FAST_ROTATE` left out `swirl:
   * 0`, it would inherit the 6 of an `F1` drawn before it.
   */
  readonly values?: Readonly<Record<string, Value>>
}

/** Out of focus and back. */
const blur = `
vec4 around(sampler2D frame, vec2 uv, float radius) {
  vec4 sum = vec4(0.0);
  for (float turn = 0.0; turn < 8.0; turn++) {
    vec2 way = vec2(cos(turn * 2.4), sin(turn * 2.4) * ratio) * sqrt((turn + 0.5) / 8.0);
    sum += texture2D(frame, uv + way * radius, 4.0 * radius / 0.06);
  }
  return sum / 8.0;
}
vec4 transition(vec2 uv) {
  float radius = 0.06 * (1.0 - abs(2.0 * progress - 1.0));
  return mix(around(from, uv, radius), around(to, uv, radius), smoothstep(0.3, 0.7, progress));
}`

/** The picture trembles harder and harder, and calms down as the next one. */
const vibrate = `
vec4 transition(vec2 uv) {
  float force = 0.08 * (1.0 - abs(2.0 * progress - 1.0));
  vec2 shift = force * vec2(sin(progress * 90.0), cos(progress * 70.0));
  vec2 p = (uv - 0.5) * (1.0 - 2.0 * force) + 0.5 + shift;
  return progress < 0.5 ? getFromColor(p) : getToColor(p);
}`

/**
 * Squares grow until the middle of the transition and shrink again, each in the colour of its
 * centre. `side` is a share of the width: 0.001 at both ends, so that nothing is divided by zero,
 * and 0.151 half way. The height is multiplied by `ratio` to make them square in pixels: at 1600
 * by 900, 0.151 of the width and 0.268 of the height are both about 242 pixels. The pictures are
 * exchanged from 0.4 to 0.6, while the squares are large and hide it.
 */
const mosaic = `
vec4 transition(vec2 uv) {
  float side = 0.15 * (1.0 - abs(2.0 * progress - 1.0)) + 0.001;
  vec2 square = vec2(side, side * ratio);
  vec2 p = (floor(uv / square) + 0.5) * square;
  return mix(getFromColor(p), getToColor(p), smoothstep(0.4, 0.6, progress));
}`

/** Round in every frame. */
const circle = `
vec4 transition(vec2 uv) {
  vec2 way = (uv - 0.5) * vec2(ratio, 1.0);
  float radius = progress * length(vec2(ratio, 1.0)) * 0.55;
  return mix(getToColor(uv), getFromColor(uv), smoothstep(radius - 0.02, radius, length(way)));
}`

/** The picture leaves quickly by a corner. */
const cornerCut = `
vec4 transition(vec2 uv) {
  vec2 p = uv + vec2(1.0, -1.0) * sqrt(progress * (2.0 - progress));
  bool isThere = p.x <= 1.0 && p.y >= 0.0;
  return isThere ? getFromColor(p) : getToColor(uv);
}`

/** Turns about the middle of the frame; beyond its edges the picture is mirrored. */
const spin = `
uniform float turns;
uniform float swirl;
uniform float nearer;
vec4 transition(vec2 uv) {
  float force = sin(progress * 3.14159);
  vec2 p = (uv - 0.5) * vec2(ratio, 1.0);
  float angle = 6.28318 * turns * smoothstep(0.0, 1.0, progress)
    + swirl * force * max(0.0, 1.0 - length(p) * 1.4);
  p = mat2(cos(angle), sin(angle), -sin(angle), cos(angle)) * p / (1.0 + nearer * force);
  p = p / vec2(ratio, 1.0) + 0.5;
  p = 1.0 - abs(1.0 - mod(p, 2.0));
  return mix(getFromColor(p), getToColor(p), smoothstep(0.4, 0.6, progress));
}`

/** A bad signal: blocks slip aside, colours part, snow falls in. */
const noise = `
uniform vec2 blocks;
uniform float slip;
uniform float parting;
uniform float snow;
float random(vec2 seed) { return fract(sin(dot(seed, vec2(12.9898, 78.233))) * 43758.5453); }
vec4 transition(vec2 uv) {
  float force = sin(progress * 3.14159);
  float tick = floor(progress * 14.0);
  vec2 block = floor(uv * blocks);
  float isOff = step(1.0 - force * 0.7, random(block + tick));
  vec2 p = uv + vec2((random(block.yx + tick) - 0.5) * slip * isOff, 0.0);
  vec2 apart = vec2(parting * force * (0.5 + random(vec2(tick, 3.0))), 0.0);
  bool isNext = progress + (random(block + 7.0) - 0.5) * 0.5 * force > 0.5;
  vec4 middle = isNext ? getToColor(p) : getFromColor(p);
  vec4 left = isNext ? getToColor(p - apart) : getFromColor(p - apart);
  vec4 right = isNext ? getToColor(p + apart) : getFromColor(p + apart);
  vec3 colour = vec3(left.r, middle.g, right.b);
  float grain = random(floor(uv * vec2(180.0 * ratio, 180.0)) + tick);
  return vec4(mix(colour, vec3(grain), snow * force * step(0.45, random(block + tick * 2.0))), 1.0);
}`

/** Unknown transitions cross-fade, too. */
export const isCrossFade = (type: VideoTransitionType): boolean =>
  (transitionLooks.get(type)?.shader ?? fade) === fade

/**
 * The entry for `MIX` has to stay, as the painter falls back on it. For `spin`, `turns` counts
 * whole turns, `swirl` is the extra angle in radians at the centre half way through, which fades
 * out towards the edges, and `nearer` is the zoom at that moment: the picture is enlarged by 1 +
 * `nearer`, so 1 doubles it and -0.6 shrinks it to 0.4. Swirl and zoom follow a sine and are gone
 * at both ends. The map is built while the module loads, so constants such as `noise` have to be
 * defined above it.
 */
export const transitionLooks: ReadonlyMap<VideoTransitionType, TransitionLook> = new Map([
  [VideoTransitionType.MIX, { shader: fade }],
  [VideoTransitionType.BLUR, { shader: blur }],
  [VideoTransitionType.SLIDE_LEFT, { shader: wipeLeft }],
  [VideoTransitionType.SLIDE_RIGHT, { shader: wipeRight }],
  [VideoTransitionType.VIBRATE, { shader: vibrate }],
  [VideoTransitionType.ROTATE, { shader: swirl }],
  [VideoTransitionType.MOSAIC, { shader: mosaic }],
  [VideoTransitionType.FAST_ZOOM_IN, { shader: zoom, values: { zoom_quickness: 0.8 } }],
  [VideoTransitionType.CIRCLE, { shader: circle }],
  [VideoTransitionType.FAST_DIAGONAL_SLIDE, { shader: cornerCut }],
  [VideoTransitionType.FAST_ROTATE, { shader: spin, values: { turns: 1, swirl: 0, nearer: 0 } }],
  [VideoTransitionType.A1, { shader: closeSideways }],
  [VideoTransitionType.A2, { shader: closeDownwards }],
  [VideoTransitionType.C1, { shader: bookFlip }],
  [VideoTransitionType.C2, { shader: pageCurl }],
  [VideoTransitionType.D1, { shader: openSideways }],
  [VideoTransitionType.D2, { shader: openUpwards }],
  [VideoTransitionType.E1, { shader: push, values: { direction: [1, 0] } }],
  [VideoTransitionType.E2, { shader: push, values: { direction: [0, -1] } }],
  [VideoTransitionType.B1, { shader: spin, values: { turns: 0.25, swirl: 0, nearer: 1 } }],
  [VideoTransitionType.B2, { shader: spin, values: { turns: -0.25, swirl: 0, nearer: 1 } }],
  [VideoTransitionType.F1, { shader: spin, values: { turns: 0, swirl: 6, nearer: 0.4 } }],
  [VideoTransitionType.F2, { shader: spin, values: { turns: 0, swirl: -6, nearer: 0.4 } }],
  [VideoTransitionType.G1, { shader: spin, values: { turns: 0.5, swirl: 3, nearer: -0.6 } }],
  [VideoTransitionType.G2, { shader: spin, values: { turns: -0.5, swirl: -3, nearer: -0.6 } }],
  [VideoTransitionType.NOISE_A1, signal([1, 12], 0.4, 0, 0)],
  [VideoTransitionType.NOISE_A2, signal([1, 60], 0.2, 0, 0)],
  [VideoTransitionType.NOISE_B1, signal([1, 3], 0, 0.05, 0)],
  [VideoTransitionType.NOISE_B2, signal([1, 30], 0.15, 0.08, 0)],
  [VideoTransitionType.NOISE_C1, signal([6, 10], 0.3, 0, 0)],
  [VideoTransitionType.NOISE_C2, signal([12, 20], 0.1, 0.06, 0)],
  [VideoTransitionType.NOISE_D1, signal([1, 8], 0.05, 0, 1)],
  [VideoTransitionType.NOISE_D2, signal([5, 40], 0.3, 0.03, 0.8)],
])

/**
 * `blocks` are counts: [1, 12] gives twelve strips across the whole width. `slip` and `parting`
 * are shares of the width. A block slips by at most half of `slip` to either side, so 0.4 moves it
 * by up to 0.2. Red and blue are read from 0.5 to 1.5 times `parting` to opposite sides at the
 * height of the effect, so 0.05 gives 0.025 to 0.075. `snow` is how much of the picture the grain
 * covers in the blocks it falls on: 1 hides it there at the height, 0 leaves it out.
 */
function signal(
  blocks: readonly [across: number, down: number],
  slip: number,
  parting: number,
  snow: number,
): TransitionLook {
  // The keys are the uniforms of `noise`. All four are given even when they are 0, because these
  // looks share one program: without `snow: 0`, the snow of `NOISE_D1` would stay on in the next
  // one.
  return { shader: noise, values: { blocks, slip, parting, snow } }
}
