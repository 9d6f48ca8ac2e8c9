/** Gives each pixel its place in the picture, from 0 to 1. */
export const cornersShader = `
attribute vec2 corner;
varying vec2 at;
void main() {
  at = corner * 0.5 + 0.5;
  gl_Position = vec4(corner, 0.0, 1.0);
}`

/**
 * Blurs only among similar colours, so that the edges of a face stay. Only green is compared: that works well enough,
 * and costs a third.
 */
export const blurShader = `
precision mediump float;
uniform sampler2D picture;
uniform vec2 stride;
varying vec2 at;

void main() {
  vec3 own = texture2D(picture, at).rgb;
  vec4 sum = vec4(own, 1.0);
  for (int x = 0; x < 4; x++) {
    for (int y = 0; y < 4; y++) {
      vec3 other = texture2D(picture, at + stride * (vec2(x, y) - 1.5)).rgb;
      sum += vec4(other, 1.0) * max(0.0, 1.0 - 6.0 * abs(other.g - own.g));
    }
  }
  gl_FragColor = vec4(sum.rgb / sum.a, 1.0);
}`

/** Mixes in the smoothed colours, most of all on skin, and makes all but dark colours whiter. */
export const mixShader = `
precision mediump float;
uniform sampler2D picture;
uniform sampler2D blurred;
uniform vec3 levels;
varying vec2 at;

void main() {
  vec3 own = texture2D(picture, at).rgb;
  vec3 smoothed = texture2D(blurred, at).rgb;
  float red = 0.5 * own.r - 0.419 * own.g - 0.081 * own.b;
  float skin = clamp(20.0 * red, 0.0, 1.0) * clamp(10.0 * (0.28 - red), 0.0, 1.0);
  float alike = clamp(1.3 - 4.0 * abs(smoothed.g - own.g), 0.0, 1.0);
  vec3 color = own + (smoothed - own) * (levels.x * alike * (0.45 + 0.5 * skin) - levels.z);
  float light = dot(color, vec3(0.3, 0.59, 0.11));
  color += (1.0 - color) * levels.y * 0.6 * light * light * (3.0 - 2.0 * light);
  gl_FragColor = vec4(color, 1.0);
}`
