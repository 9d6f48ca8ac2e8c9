import { platform } from '~/platform/current'
import { log } from '~/platform/log'

const BUZZ_MS = 500
const BUZZ_EVERY_MS = 2000

/**
 * Plays the ringtone until the signal aborts: for an incoming call, which also vibrates, and while the user waits for
 * an answer.
 */
export async function playRingtone(signal: AbortSignal, { vibrate = false } = {}): Promise<void> {
  if (signal.aborted) return
  const { audio, vibration } = platform
  const player = audio.createPlayer()
  const buzz = () => vibration.vibrate(BUZZ_MS)
  const buzzing = vibrate ? setInterval(buzz, BUZZ_EVERY_MS) : undefined
  const stop = () => {
    clearInterval(buzzing)
    if (vibrate) vibration.cancel()
    player.dispose()
  }
  signal.addEventListener('abort', stop, { once: true })
  if (vibrate) buzz()
  log(`开始播放等待铃声${vibrate ? '+震动' : ''}`)
  await player
    .play('/assets/sounds/ring.mp3', { loop: true })
    .catch((error) => log.error('播放铃声失败: ', error))
}

/** Plays a short tone for the end of a call. */
export async function playFinishTone(): Promise<void> {
  const player = platform.audio.createPlayer()
  player.onState((state) => state === 'completed' && player.dispose())
  try {
    await player.play('/assets/sounds/finish.mp3')
  } catch (error) {
    log.error('播放结束提示音失败: ', error)
    player.dispose()
  }
}
