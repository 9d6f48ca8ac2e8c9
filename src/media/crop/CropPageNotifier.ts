import { Notifier } from '~/core/Notifier'
import { isOhos, platform } from '~/platform/current'
import { log } from '~/platform/log'
import { showToast } from '~/ui/feedback/toast'
import { forgetFile } from '../forgetFile'
import { type CropRequest, cropPicture, sampleImage, sampleSize } from './cropPixels'
import { ImageCropNotifier } from './ImageCropNotifier'

export interface CropPageState {
  /** The address of the smaller copy that the page shows. */
  readonly url: string | null
  readonly loading: boolean
  readonly processing: boolean
}

export class CropPageNotifier extends Notifier<CropPageState> {
  readonly crop = new ImageCropNotifier({ aspect: 1, fills: isOhos() ? 'surface' : 'frame' })

  constructor(
    private readonly request: CropRequest,
    /** Aborts when the page closes, for whatever reason. */
    private readonly signal: AbortSignal,
    private readonly close: (path: string | null) => void,
  ) {
    super({ url: null, loading: true, processing: false })
  }

  async load(): Promise<void> {
    let sample: string | null = null
    try {
      sample = await sampleImage(this.request.path, sampleSize(this.request))
    } catch (error) {
      log.error('sampleImage 异常: ', error)
    }
    if (sample) this.#forgetAtEnd(sample)
    if (!this.signal.aborted) this.patch({ url: sample && platform.files.url(sample), loading: false })
  }

  /** Crops the picture and closes the page. After a failure the page stays open. */
  async confirm(): Promise<void> {
    const { url, processing } = this.state
    if (processing) return
    const result = url ? this.crop.result() : null
    if (!result) return this.close(null)
    this.patch({ processing: true })
    try {
      const path = await cropPicture(this.request, result)
      if (this.signal.aborted) forgetFile(path)
      else this.close(path)
    } catch (error) {
      log.error('cropImage 异常: ', error)
      if (this.signal.aborted) return
      this.patch({ processing: false })
      showToast('裁剪失败，请重试')
    }
  }

  leave(): void {
    if (!this.state.processing) this.close(null)
  }

  #forgetAtEnd(sample: string): void {
    if (this.signal.aborted) forgetFile(sample)
    else this.signal.addEventListener('abort', () => forgetFile(sample), { once: true })
  }
}
