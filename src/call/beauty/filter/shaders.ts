/** One triangle that covers the whole picture. */
export const cornersShader = `
attribute vec2 corner;
varying vec2 at;
void main() {
  at = corner * 0.5 + 0.5;
  gl_Position = vec4(corner, 0.0, 1.0);
}`

/** Blurs along one direction, but only among like colours: the edges of a face stay. */
export const blurShader = `
precision mediump float;
uniform sampler2D picture;
uniform vec2 stride;
varying vec2 at;

void main() {
  vec3 own = texture2D(picture, at).rgb;
  vec3 sum = own;
  float weights = 1.0;
  for (int i = 1; i <= 4; i++) {
    float near = 1.0 - float(i) * 0.15;
    for (int side = -1; side <= 1; side += 2) {
      vec3 other = texture2D(picture, at + stride * float(i * side)).rgb;
      vec3 apart = abs(other - own);
      float weight = near * max(0.0, 1.0 - 6.0 * max(apart.r, max(apart.g, apart.b)));
      sum += other * weight;
      weights += weight;
    }
  }
  gl_FragColor = vec4(sum / weights, 1.0);
}`

/**
 * Takes the smoothed colours for skin most of all, and brightens the middle tones. Textures begin at the
 * top of a picture, canvases at the bottom.
 */
export const mixShader = `
precision mediump float;
uniform sampler2D picture;
uniform sampler2D blurred;
uniform vec3 levels;
varying vec2 at;

void main() {
  vec2 place = vec2(at.x, 1.0 - at.y);
  vec3 own = texture2D(picture, place).rgb;
  vec3 smoothed = texture2D(blurred, place).rgb;
  float red = 0.5 * own.r - 0.419 * own.g - 0.081 * own.b;
  float skin = smoothstep(0.01, 0.06, red) * (1.0 - smoothstep(0.2, 0.28, red));
  vec3 color = mix(own, smoothed, levels.x * (0.45 + 0.5 * skin));
  color += (own - smoothed) * levels.z;
  float curve = 1.0 + 2.5 * levels.y;
  if (levels.y > 0.0) {
    vec3 bright = log(1.0 + max(color, 0.0) * (curve - 1.0)) / log(curve);
    color = mix(color, bright, smoothstep(0.0, 0.5, dot(color, vec3(0.3, 0.59, 0.11))));
  }
  gl_FragColor = vec4(color, 1.0);
}`
