import type { RtcTexture } from '../../rtc'
import { playOn } from './playOn'

/** All elements that show the same picture. */
export class Screens {
  readonly #elements = new Set<HTMLVideoElement>()
  #stream: MediaStream | null = null

  show(picture: MediaStreamTrack | null, mirrored = false): void {
    if (picture !== (this.#stream?.getTracks()[0] ?? null))
      this.#stream = picture && new MediaStream([picture])
    for (const element of this.#elements) this.#put(element, mirrored)
  }

  create(mirrored: boolean): RtcTexture {
    const element = document.createElement('video')
    element.muted = true
    element.autoplay = true
    element.playsInline = true
    element.disablePictureInPicture = true
    Object.assign(element.style, { display: 'block', width: '100%', height: '100%', objectFit: 'cover' })
    this.#elements.add(element)
    const life = new AbortController()
    playOn(element, life.signal)
    this.#put(element, mirrored)
    return {
      element,
      dispose: () => {
        life.abort()
        this.#elements.delete(element)
        element.remove()
        element.srcObject = null
      },
    }
  }

  #put(element: HTMLVideoElement, mirrored: boolean): void {
    if (element.srcObject !== this.#stream) element.srcObject = this.#stream
    element.style.transform = mirrored ? 'scaleX(-1)' : ''
  }
}
