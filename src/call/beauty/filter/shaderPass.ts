import { cornersShader } from './shaders'

type Uniform = readonly [number, number] | readonly [number, number, number]
type Textures = Readonly<Record<string, number>>

/** Draws a whole picture of the given size with one shader, into a buffer or, if there is none, on the canvas. */
export type DrawPass = (
  into: WebGLFramebuffer | null,
  width: number,
  height: number,
  name: string,
  value: Uniform,
) => void

/** Compiles a shader. `textures` gives the texture unit for each of its samplers. */
export function shaderPass(gl: WebGLRenderingContext, shader: string, textures: Textures): DrawPass {
  const program = gl.createProgram()
  for (const [kind, source] of [
    [gl.VERTEX_SHADER, cornersShader],
    [gl.FRAGMENT_SHADER, shader],
  ] as const) {
    const compiled = gl.createShader(kind)
    if (!compiled) throw new Error('No shaders')
    gl.shaderSource(compiled, source)
    gl.compileShader(compiled)
    gl.attachShader(program, compiled)
  }
  gl.bindAttribLocation(program, 0, 'corner')
  gl.linkProgram(program)
  if (!gl.getProgramParameter(program, gl.LINK_STATUS)) throw new Error(gl.getProgramInfoLog(program) ?? '')

  const choose = () => gl.useProgram(program)
  choose()
  for (const [sampler, unit] of Object.entries(textures)) {
    gl.uniform1i(gl.getUniformLocation(program, sampler), unit)
  }
  return (into, width, height, name, value) => {
    choose()
    gl.bindFramebuffer(gl.FRAMEBUFFER, into)
    gl.viewport(0, 0, width, height)
    const place = gl.getUniformLocation(program, name)
    if (value.length === 2) gl.uniform2fv(place, value)
    else gl.uniform3fv(place, value)
    gl.drawArrays(gl.TRIANGLES, 0, 3)
  }
}
