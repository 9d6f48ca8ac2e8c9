import { tellOfLostCode } from './tellOfLostCode'

/**
 * Offers a new start when the same code is lost twice, whoever has asked for it. Most browsers remember the first loss
 * until the page is loaded anew, and whatever needs the code stays dead until then.
 */
export function watchLostCode(): void {
  const lost = new Set<string>()
  window.addEventListener('vite:preloadError', ({ payload: { message } }) => {
    // The button or page that has asked for the code may tell the user itself, and does so first.
    if (lost.has(message)) setTimeout(() => void tellOfLostCode({ byItself: true }))
    lost.add(message)
  })
}
