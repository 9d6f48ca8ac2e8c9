import type { RtcTexture } from '../../rtc'

/** All places that show one picture. */
export class Screens {
  readonly #elements = new Set<HTMLVideoElement>()
  #stream: MediaStream | null = null

  show(stream: MediaStream | null, mirrored = false): void {
    this.#stream = stream
    for (const element of this.#elements) {
      if (element.srcObject !== stream) element.srcObject = stream
      element.style.transform = mirrored ? 'scaleX(-1)' : ''
    }
  }

  create(mirrored: boolean): RtcTexture {
    const element = document.createElement('video')
    element.muted = true
    element.autoplay = true
    element.playsInline = true
    element.disablePictureInPicture = true
    Object.assign(element.style, { display: 'block', width: '100%', height: '100%', objectFit: 'cover' })
    this.#elements.add(element)
    this.show(this.#stream, mirrored)
    return {
      element,
      dispose: () => {
        this.#elements.delete(element)
        element.remove()
        element.srcObject = null
      },
    }
  }
}
