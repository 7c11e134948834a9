/** Shaders for post-processing: they read a whole frame that was drawn before. */

/** Texture coordinates: "at" is 0, 0 in the lower left corner. */
export const frameVertex = `#version 300 es
in vec2 corner;
out vec2 at;
void main() {
  at = corner;
  gl_Position = vec4(corner * 2.0 - 1.0, 0.0, 1.0);
}`

/** One pass of a separable Gaussian blur. */
export const blurFragment = `#version 300 es
precision highp float;
in vec2 at;
out vec4 colour;
uniform sampler2D frame;
/** The offset from one sample to the next. */
uniform vec2 direction;
uniform float radius;
void main() {
  vec4 sum = vec4(0.0);
  float total = 0.0;
  for (float step = -12.0; step <= 12.0; step++) {
    float weight = exp(-step * step / (2.0 * radius * radius + 0.01));
    sum += texture(frame, at + direction * step) * weight;
    total += weight;
  }
  colour = vec4(sum.rgb / total, 1.0);
}`

export const copyFragment = `#version 300 es
precision highp float;
in vec2 at;
out vec4 colour;
uniform sampler2D frame;
uniform float light;
void main() { colour = vec4(texture(frame, at).rgb * light, 1.0); }`

export const fadeFragment = `#version 300 es
precision highp float;
out vec4 colour;
uniform vec4 shade;
void main() { colour = shade; }`
