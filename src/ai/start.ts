import type { Login } from '~/account/session/loginWork'
import { moments } from '~/core/moments'
import { billedCall } from './call/billedCall'

/** Looks each minute whether the user pays for a call with a companion in which nobody is any more. */
export function start({ signal }: Login): void {
  const look = async () => {
    if (!billedCall.exists()) return
    const { aiVoiceCall } = await import('./call/AiVoiceCallSession')
    if (!signal.aborted) await aiVoiceCall().endLeftCall()
  }
  moments.heartbeat.add(look, { signal })
}
