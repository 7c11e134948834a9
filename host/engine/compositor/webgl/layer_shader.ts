/** The shaders that draw a layer: YUV conversion, colour filter and mask. */

import type { YuvToRgb } from '#host/engine/compositor/yuv_to_rgb.ts'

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
  /** The conversion of a picture in YUV planes; null for RGBA. */
  readonly conversion: YuvToRgb | null
  readonly hasMask: boolean
  /** The resolution of the filter's LUT; null without a filter. */
  readonly lutSide: number | null
  /** Minification: whether the picture is drawn at less than half its size. */
  readonly isSmall: boolean
}

/**
 * A specialized shader for each kind of layer, with constants instead of uniforms: in software
 * rendering, reading a uniform costs as much as sampling the picture.
 */
export function layerFragment(kind: LayerKind): string {
  const { conversion, hasMask, lutSide, isSmall } = kind
  return `#version 300 es
precision highp float;
in vec2 at;
out vec4 colour;
${conversion ? planes(conversion) : oneImage}
${lutSide ? filter(lutSide) : ''}
${isSmall ? supersampled : 'vec4 pictureAround(vec2 at) { return pictureAt(at); }'}
void main() {
  colour = pictureAround(${hasMask ? 'vec2(min(at.x, 0.499), at.y)' : 'at'});
  ${lutSide ? filterColour(conversion !== null) : ''}
  ${hasMask ? 'colour *= pictureAround(vec2(max(at.x + 0.5, 0.501), at.y)).r;' : ''}
}`
}

/** RGBA pictures have premultiplied alpha, which the filter must not see. */
const filterColour = (hasPlanes: boolean) =>
  hasPlanes
    ? 'colour.rgb = filtered(colour.rgb);'
    : 'colour.rgb = filtered(colour.rgb / max(colour.a, 0.001)) * colour.a;'

const oneImage = `
uniform sampler2D image;
vec4 pictureAt(vec2 at) { return texture(image, at); }`

const planes = ({ matrix, offset }: YuvToRgb) => `
uniform sampler2D luma, chromaU, chromaV;
const mat3 yuvToRgb = mat3(${matrix.map(decimal)});
const vec3 offset = vec3(${offset.map(decimal)});
vec4 pictureAt(vec2 at) {
  vec3 yuv = vec3(texture(luma, at).r, texture(chromaU, at).r, texture(chromaV, at).r);
  return vec4(yuvToRgb * yuv + offset, 1.0);
}`

/** Supersampling with four bilinear samples per pixel: a single one would alias. */
const supersampled = `
vec4 pictureAround(vec2 at) {
  vec2 x = dFdx(at) * 0.25, y = dFdy(at) * 0.25;
  return (pictureAt(at + x + y) + pictureAt(at + x - y) + pictureAt(at - x + y)
    + pictureAt(at - x - y)) * 0.25;
}`

/** Looks a colour up in the LUT, which has a layer for each shade of blue. */
const filter = (side: number) => `
uniform highp sampler2DArray lut;
uniform float filterStrength;
vec3 filtered(vec3 colour) {
  vec2 place = colour.rg * ${decimal((side - 1) / side)} + ${decimal(0.5 / side)};
  return mix(colour, texture(lut, vec3(place, colour.b * 255.0)).rgb, filterStrength);
}`

/** GLSL wants a decimal point in every float. */
const decimal = (value: number) => value.toFixed(9)
