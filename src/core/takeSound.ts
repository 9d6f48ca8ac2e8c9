import { inCallProvider } from './appState'
import { shell } from './shell'

let silence: (() => void) | null = null

/**
 * Only one thing is heard at a time: a story, a voice message, a film with its sound. A recording counts too.
 * Whoever wants to be heard hands over what silences him; the one before him is silenced first, and nobody goes
 * on by himself afterwards. The same function again changes nothing. A call silences everybody when it begins;
 * while it lasts the user is told, the answer is false, and nothing may sound.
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
