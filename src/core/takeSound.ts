import { inCallProvider } from './appState'
import { shell } from './shell'

let silence: (() => void) | null = null

/**
 * Takes the turn to make a sound, since only one thing is heard at a time: a story, a voice message, a film, or a
 * recording. `silenceMe` has to stop the caller's sound. An earlier sound is stopped first, and doesn't go on by itself
 * afterwards. A repeated call with the same function changes nothing. During a call nothing may sound: the result is
 * false, and the user is told why.
 */
export function takeSound(silenceMe: () => void): boolean {
  if (inCallProvider.state) {
    shell.toast('正在通话中，请稍后再试')
    return false
  }
  handOver(silenceMe)
  return true
}

/** Stops whatever sounds now. */
export const endSound = (): void => handOver(null)

function handOver(next: (() => void) | null): void {
  const before = silence
  silence = next
  if (before !== next) before?.()
}

inCallProvider.subscribe((inCall) => inCall && endSound())
