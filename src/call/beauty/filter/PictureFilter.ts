import { type DrawPass, shaderPass } from './shaderPass'
import { blurShader, mixShader } from './shaders'

/** How much of each effect a picture gets, from 0 to 1. */
export interface Levels {
  readonly smooth: number
  readonly whiten: number
  readonly sharpen: number
}

export const changesNothing = ({ smooth, whiten, sharpen }: Levels) => smooth + whiten + sharpen === 0

/** The skin is smoothed on a small copy of the picture: quick enough without a graphics card. */
const SMALL_SIDE = 240
/** How far the blur reaches at each of its steps, in pixels of that copy. */
const STRIDE = 1.5

/** What stands at each texture unit. */
const PICTURE = 0
const LENGTHWISE = 1
const BLURRED = 2

/** Draws pictures with the user's looks on a canvas. */
export class PictureFilter {
  readonly #gl: WebGLRenderingContext
  readonly #blurPicture: DrawPass
  readonly #blurAgain: DrawPass
  readonly #mix: DrawPass
  readonly #lengthwise: WebGLFramebuffer
  readonly #blurred: WebGLFramebuffer
  #size = { width: 0, height: 0, smallWidth: 0, smallHeight: 0 }

  /** Fails where the device has no WebGL. */
  constructor(readonly canvas: HTMLCanvasElement | OffscreenCanvas) {
    const gl = canvas.getContext('webgl', { alpha: false, antialias: false, depth: false })
    if (!gl || !('createProgram' in gl)) throw new Error('No WebGL')
    this.#gl = gl
    this.#blurPicture = shaderPass(gl, blurShader, { picture: PICTURE })
    this.#blurAgain = shaderPass(gl, blurShader, { picture: LENGTHWISE })
    this.#mix = shaderPass(gl, mixShader, { picture: PICTURE, blurred: BLURRED })
    this.#lengthwise = makeBuffer(gl, LENGTHWISE)
    this.#blurred = makeBuffer(gl, BLURRED)
    makeTexture(gl, PICTURE)
    gl.bindBuffer(gl.ARRAY_BUFFER, gl.createBuffer())
    gl.bufferData(gl.ARRAY_BUFFER, new Float32Array([-1, -1, 3, -1, -1, 3]), gl.STATIC_DRAW)
    gl.enableVertexAttribArray(0)
    gl.vertexAttribPointer(0, 2, gl.FLOAT, false, 0, 0)
  }

  /** The browser has taken the graphics away. */
  get lost(): boolean {
    return this.#gl.isContextLost()
  }

  draw(picture: TexImageSource, width: number, height: number, { smooth, whiten, sharpen }: Levels): void {
    const gl = this.#gl
    if (width !== this.#size.width || height !== this.#size.height) this.#resize(width, height)
    const { smallWidth, smallHeight } = this.#size
    gl.activeTexture(gl.TEXTURE0 + PICTURE)
    gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA, gl.RGBA, gl.UNSIGNED_BYTE, picture)
    this.#blurPicture(this.#lengthwise, smallWidth, smallHeight, 'stride', [STRIDE / smallWidth, 0])
    this.#blurAgain(this.#blurred, smallWidth, smallHeight, 'stride', [0, STRIDE / smallHeight])
    this.#mix(null, width, height, 'levels', [smooth, whiten, sharpen])
  }

  #resize(width: number, height: number) {
    const gl = this.#gl
    const scale = Math.min(1, SMALL_SIDE / Math.min(width, height))
    const [smallWidth, smallHeight] = [Math.round(width * scale), Math.round(height * scale)]
    this.#size = { width, height, smallWidth, smallHeight }
    Object.assign(this.canvas, { width, height })
    for (const unit of [LENGTHWISE, BLURRED]) {
      gl.activeTexture(gl.TEXTURE0 + unit)
      gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA, smallWidth, smallHeight, 0, gl.RGBA, gl.UNSIGNED_BYTE, null)
    }
  }
}

function makeTexture(gl: WebGLRenderingContext, unit: number): WebGLTexture {
  const texture = gl.createTexture()
  gl.activeTexture(gl.TEXTURE0 + unit)
  gl.bindTexture(gl.TEXTURE_2D, texture)
  gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_WRAP_S, gl.CLAMP_TO_EDGE)
  gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_WRAP_T, gl.CLAMP_TO_EDGE)
  gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MIN_FILTER, gl.LINEAR)
  return texture
}

/** What is drawn into the buffer stands in the texture. */
function makeBuffer(gl: WebGLRenderingContext, unit: number): WebGLFramebuffer {
  const texture = makeTexture(gl, unit)
  const buffer = gl.createFramebuffer()
  gl.bindFramebuffer(gl.FRAMEBUFFER, buffer)
  gl.framebufferTexture2D(gl.FRAMEBUFFER, gl.COLOR_ATTACHMENT0, gl.TEXTURE_2D, texture, 0)
  return buffer
}
