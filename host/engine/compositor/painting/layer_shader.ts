/** The shader that draws the picture of a file: in its place, in its colours. */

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
  readonly hasPlanes: boolean
  readonly hasMask: boolean
  readonly hasFilter: boolean
  /** Whether the picture is drawn at less than half its size. */
  readonly isSmall: boolean
}

export function layerFragment(kind: LayerKind): string {
  const { hasPlanes, hasMask, hasFilter, isSmall } = kind
  return `#version 300 es
precision highp float;
in vec2 at;
out vec4 colour;
uniform float opacity;
${hasPlanes ? planes : oneImage}
${hasFilter ? filter : ''}
${isSmall ? spread : 'vec4 pictureAround(vec2 at) { return pictureAt(at); }'}
void main() {
  colour = pictureAround(${hasMask ? 'vec2(min(at.x, 0.499), at.y)' : 'at'});
  ${hasFilter ? 'colour.rgb = filtered(colour.rgb / max(colour.a, 0.001)) * colour.a;' : ''}
  ${hasMask ? 'colour *= pictureAround(vec2(max(at.x + 0.5, 0.501), at.y)).r;' : ''}
  colour *= opacity;
}`
}

const oneImage = `
uniform sampler2D image;
vec4 pictureAt(vec2 at) { return texture(image, at); }`

const planes = `
uniform sampler2D brightness, blueness, redness;
uniform mat3 toColours;
uniform vec3 zero;
vec4 pictureAt(vec2 at) {
  vec3 values = vec3(texture(brightness, at).r, texture(blueness, at).r, texture(redness, at).r);
  return vec4(clamp(toColours * (values - zero), 0.0, 1.0), 1.0);
}`

/** One point alone would leave out most of what lies below a small pixel. */
const spread = `
vec4 pictureAround(vec2 at) {
  vec2 x = dFdx(at) * 0.25, y = dFdy(at) * 0.25;
  return (pictureAt(at + x + y) + pictureAt(at + x - y) + pictureAt(at - x + y)
    + pictureAt(at - x - y)) * 0.25;
}`

/**
 * The filter's picture is a cube of colours cut into square slices, one for each shade of blue,
 * which lie in rows: 64 slices in an image of 512 × 512 pixels, 16 in one of 64 × 64, 32 in one row
 * of 1024 × 32.
 */
const filter = `
uniform sampler2D cube;
uniform float filterStrength;
uniform float side;
vec3 sliceAt(vec3 colour, float slice) {
  vec2 size = vec2(textureSize(cube, 0));
  float columns = size.x / side;
  vec2 corner = vec2(mod(slice, columns), floor(slice / columns)) * side;
  return texture(cube, (corner + 0.5 + colour.rg * (side - 1.0)) / size).rgb;
}
vec3 filtered(vec3 colour) {
  float blue = colour.b * (side - 1.0);
  vec3 below = sliceAt(colour, floor(blue));
  vec3 above = sliceAt(colour, min(floor(blue) + 1.0, side - 1.0));
  return mix(colour, mix(below, above, fract(blue)), filterStrength);
}`
