import { channelCodes, initChannelCodes } from '~/net/identity'
import { log } from '~/platform/log'
import { showToast } from '~/ui/feedback/toast'

const PAUSE_MS = 2000
const TAPS = 4

/** A hidden entry for the company's own staff: four quick taps show the channel of this installation. */
export function internalChannelTaps(page: AbortSignal): () => Promise<void> {
  let taps = 0
  let last = Number.NEGATIVE_INFINITY
  return async () => {
    const now = performance.now()
    taps = now - last > PAUSE_MS ? 1 : taps + 1
    last = now
    if (taps < TAPS) return
    taps = 0
    await initChannelCodes()
    if (page.aborted) return
    const { c } = channelCodes()
    log(`登录页隐藏入口读取内部渠道号: c=${c}`)
    showToast(c ? `内部渠道号：${c}` : '内部渠道号为空')
  }
}
