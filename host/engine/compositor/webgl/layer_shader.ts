/** The shader that draws the picture of a file: in its place, in its colours. */

import type { Conversion } from '#host/engine/compositor/yuv_to_rgb.ts'

export const layerVertex = `#version 300 es
in vec2 corner;
uniform mat3 place;
uniform mat3 part;
out vec2 at;
void main() {
  at = (part * vec3(corner, 1.0)).xy;
  gl_Position = vec4((place * vec3(corner, 1.0)).xy, 0.0, 1.0);
}`

export interface LayerKind {
  /** Of a picture in planes; null where its colours are stored as they are. */
  readonly conversion: Conversion | null
  readonly hasMask: boolean
  /** Whether nothing below it is seen. */
  readonly isOpaque: boolean
  /** Colours along each side of the filter's cube; null without a filter. */
  readonly cubeSide: number | null
  /** Whether the picture is drawn at less than half its size. */
  readonly isSmall: boolean
}

/**
 * What a picture does not need is left out, and what stays the same is written into the shader:
 * where no graphics processor helps, reading a value costs as much as reading the picture.
 */
export function layerFragment(kind: LayerKind): string {
  const { conversion, hasMask, isOpaque, cubeSide, isSmall } = kind
  return `#version 300 es
precision highp float;
in vec2 at;
out vec4 colour;
${conversion ? planes(conversion) : oneImage}
${cubeSide ? filter(cubeSide) : ''}
${isSmall ? spread : 'vec4 pictureAround(vec2 at) { return pictureAt(at); }'}
${isOpaque ? '' : 'uniform float opacity;'}
void main() {
  colour = pictureAround(${hasMask ? 'vec2(min(at.x, 0.499), at.y)' : 'at'});
  ${cubeSide ? filterColour(conversion !== null) : ''}
  ${hasMask ? 'colour *= pictureAround(vec2(max(at.x + 0.5, 0.501), at.y)).r;' : ''}
  ${isOpaque ? '' : 'colour *= opacity;'}
}`
}

/** The colours of pictures that may be transparent are stored as strong as they are seen. */
const filterColour = (hasPlanes: boolean) =>
  hasPlanes
    ? 'colour.rgb = filtered(colour.rgb);'
    : 'colour.rgb = filtered(colour.rgb / max(colour.a, 0.001)) * colour.a;'

const oneImage = `
uniform sampler2D image;
vec4 pictureAt(vec2 at) { return texture(image, at); }`

const planes = ({ toColours, black }: Conversion) => `
uniform sampler2D brightness, blueness, redness;
const mat3 toColours = mat3(${toColours.map(decimal)});
const vec3 black = vec3(${black.map(decimal)});
vec4 pictureAt(vec2 at) {
  vec3 values = vec3(texture(brightness, at).r, texture(blueness, at).r, texture(redness, at).r);
  return vec4(toColours * values + black, 1.0);
}`

/** One point alone would leave out most of what lies below a small pixel. */
const spread = `
vec4 pictureAround(vec2 at) {
  vec2 x = dFdx(at) * 0.25, y = dFdy(at) * 0.25;
  return (pictureAt(at + x + y) + pictureAt(at + x - y) + pictureAt(at - x + y)
    + pictureAt(at - x - y)) * 0.25;
}`

/** The cube holds a new colour for every old one, with a layer for each shade of blue. */
const filter = (side: number) => `
uniform highp sampler2DArray cube;
uniform float filterStrength;
vec3 filtered(vec3 colour) {
  vec2 place = colour.rg * ${decimal((side - 1) / side)} + ${decimal(0.5 / side)};
  return mix(colour, texture(cube, vec3(place, colour.b * 255.0)).rgb, filterStrength);
}`

/** As the shader language wants it. */
const decimal = (value: number) => value.toFixed(9)
