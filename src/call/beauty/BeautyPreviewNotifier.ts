import { inCallProvider } from '~/core/appState'
import { Notifier } from '~/core/Notifier'
import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import { showToast } from '~/ui/feedback/toast'
import { allPermissionsGranted, requestPermissionsWithRationale } from '~/ui/permissions/requestPermissions'
import { beautify } from './beautify'

interface PreviewState {
  /** "over" means that there is no preview, and that the user has read why. */
  readonly phase: 'starting' | 'shown' | 'failed' | 'over'
  readonly picture: MediaStreamTrack | null
}

/** The user's own picture with the beauty settings, while its page is in sight and no call needs the camera. */
export class BeautyPreviewNotifier extends Notifier<PreviewState> {
  readonly #end = new AbortController()
  readonly #signal: AbortSignal

  constructor(page: AbortSignal) {
    super({ phase: 'starting', picture: null })
    this.#signal = AbortSignal.any([page, this.#end.signal])
  }

  async start(): Promise<void> {
    if (inCallProvider.state) return this.stop('正在通话中，请稍后再试')
    const options = { signal: this.#signal }
    inCallProvider.subscribe((inCall) => inCall && this.stop(), options)
    platform.lifecycle.subscribe((state) => state === 'paused' && this.stop(), options)
    try {
      const answers = await requestPermissionsWithRationale(['camera'], { signal: this.#signal })
      this.#signal.throwIfAborted()
      if (!allPermissionsGranted(answers)) return this.stop('未获取相机权限')
      const camera = await platform.openCamera(this.#signal)
      this.publish({ phase: 'shown', picture: await beautify(camera, this.#signal) })
    } catch (error) {
      if (this.#signal.aborted) return
      log.error('The camera cannot be shown', error)
      showToast('启动美颜预览失败')
      this.publish({ phase: 'failed', picture: null })
    }
  }

  /** Ends the preview. The camera is off when this function returns. */
  stop(reason = ''): void {
    this.#end.abort()
    if (reason) showToast(reason)
    this.publish({ phase: 'over', picture: null })
  }
}
