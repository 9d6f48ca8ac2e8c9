import { type DrawPass, shaderPass } from './shaderPass'
import { blurShader, mixShader } from './shaders'

/** The strength of each effect, from 0 to 1. */
export interface Levels {
  readonly smooth: number
  readonly whiten: number
  readonly sharpen: number
}

export const changesNothing = ({ smooth, whiten, sharpen }: Levels) => smooth + whiten + sharpen === 0

/** The shorter side of the small copy on which the skin is smoothed: quick enough without a graphics card. */
const SMALL_SIDE = 160
/** The distance between the points that the blur reads, in pixels of the small copy. */
const STRIDE = 1.6

/** The texture units of the picture and of its blurred copy. */
const PICTURE = 0
const BLURRED = 1

/** Draws pictures with the chosen effects on a canvas. */
export class PictureFilter {
  readonly #gl: WebGLRenderingContext
  readonly #blur: DrawPass
  readonly #mix: DrawPass
  readonly #small: WebGLFramebuffer
  #pixels = new Uint8Array(0)
  #size = { width: 0, height: 0, smallWidth: 0, smallHeight: 0 }

  /**
   * Fails where the device has no WebGL. The first row is the lowest for a canvas that is shown, and the highest for
   * one whose pixels are read.
   */
  constructor(
    private readonly canvas: HTMLCanvasElement | OffscreenCanvas,
    use: 'shown' | 'read',
  ) {
    const gl = canvas.getContext('webgl', { alpha: false, antialias: false, depth: false })
    if (!gl || !('createProgram' in gl)) throw new Error('No WebGL')
    this.#gl = gl
    gl.pixelStorei(gl.UNPACK_FLIP_Y_WEBGL, use === 'shown')
    this.#blur = shaderPass(gl, blurShader, { picture: PICTURE })
    this.#mix = shaderPass(gl, mixShader, { picture: PICTURE, blurred: BLURRED })
    makeTexture(gl, PICTURE, gl.NEAREST)
    this.#small = gl.createFramebuffer()
    gl.bindFramebuffer(gl.FRAMEBUFFER, this.#small)
    const blurred = makeTexture(gl, BLURRED, gl.LINEAR)
    gl.framebufferTexture2D(gl.FRAMEBUFFER, gl.COLOR_ATTACHMENT0, gl.TEXTURE_2D, blurred, 0)
    // One large triangle covers the whole picture.
    gl.bindBuffer(gl.ARRAY_BUFFER, gl.createBuffer())
    gl.bufferData(gl.ARRAY_BUFFER, new Float32Array([-1, -1, 3, -1, -1, 3]), gl.STATIC_DRAW)
    gl.enableVertexAttribArray(0)
    gl.vertexAttribPointer(0, 2, gl.FLOAT, false, 0, 0)
  }

  /** Whether the browser has taken the graphics away. */
  get lost(): boolean {
    return this.#gl.isContextLost()
  }

  draw(picture: TexImageSource, width: number, height: number, { smooth, whiten, sharpen }: Levels): void {
    const gl = this.#gl
    if (width !== this.#size.width || height !== this.#size.height) this.#resize(width, height)
    const { smallWidth, smallHeight } = this.#size
    gl.activeTexture(gl.TEXTURE0 + PICTURE)
    gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA, gl.RGBA, gl.UNSIGNED_BYTE, picture)
    const stride = [STRIDE / smallWidth, STRIDE / smallHeight] as const
    this.#blur(this.#small, smallWidth, smallHeight, 'stride', stride)
    this.#mix(null, width, height, 'levels', [smooth, whiten, sharpen])
  }

  /**
   * The pixels of the picture drawn last; the next call writes over them. This is quicker than a frame made from the
   * canvas.
   */
  read(): Uint8Array<ArrayBuffer> {
    const gl = this.#gl
    const { width, height } = this.#size
    if (this.#pixels.length !== width * height * 4) this.#pixels = new Uint8Array(width * height * 4)
    gl.readPixels(0, 0, width, height, gl.RGBA, gl.UNSIGNED_BYTE, this.#pixels)
    return this.#pixels
  }

  #resize(width: number, height: number) {
    const gl = this.#gl
    const scale = Math.min(1, SMALL_SIDE / Math.min(width, height))
    const [smallWidth, smallHeight] = [Math.round(width * scale), Math.round(height * scale)]
    this.#size = { width, height, smallWidth, smallHeight }
    Object.assign(this.canvas, { width, height })
    gl.activeTexture(gl.TEXTURE0 + BLURRED)
    gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA, smallWidth, smallHeight, 0, gl.RGBA, gl.UNSIGNED_BYTE, null)
  }
}

function makeTexture(gl: WebGLRenderingContext, unit: number, filter: number): WebGLTexture {
  const texture = gl.createTexture()
  gl.activeTexture(gl.TEXTURE0 + unit)
  gl.bindTexture(gl.TEXTURE_2D, texture)
  gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_WRAP_S, gl.CLAMP_TO_EDGE)
  gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_WRAP_T, gl.CLAMP_TO_EDGE)
  gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MIN_FILTER, filter)
  gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MAG_FILTER, filter)
  return texture
}
