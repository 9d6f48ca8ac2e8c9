import { inCallProvider } from './appState'
import { shell } from './shell'

let silence: (() => void) | null = null

/**
 * Only one thing is heard at a time: a story, a voice message, a film with its sound. A recording counts too.
 * The caller hands over a function that silences it. What sounded before is silenced first, and doesn't go on by
 * itself afterwards. The same function again changes nothing. A call silences everything when it begins; while it
 * lasts the user is told so, the answer is false, and nothing may sound.
 */
export function takeSound(silenceMe: () => void): boolean {
  if (inCallProvider.state) {
    shell.toast('正在通话中，请稍后再试')
    return false
  }
  handOver(silenceMe)
  return true
}

function handOver(next: (() => void) | null): void {
  const before = silence
  silence = next
  if (before !== next) before?.()
}

inCallProvider.subscribe((inCall) => inCall && handOver(null))
