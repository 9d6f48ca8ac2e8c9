import { normalizeGender } from '~/core/gender'
import { isJsonMap, type Json } from '~/core/json'
import { int, maybe, record, secret, text } from '~/core/record'
import { currentSessionProvider } from '~/core/session'
import { finishRegistration } from '../session/loginState'
import type { InitInfo } from './registrationApi'

/** What the service may change while it completes an account. */
const Completion = record('Completion', {
  imToken: secret(text.strict()),
  nickname: text.strict(),
  headPic: text.strict(),
  sex: text.strict(),
  userId: maybe(int.strict()),
})

/**
 * Logs the user in once the service has taken the profile that they have `sent`. `signal` is that of the session which
 * sent it; an answer that comes after its end does nothing.
 */
export async function completeRegistration(answer: Json, sent: InitInfo, signal: AbortSignal): Promise<void> {
  const session = currentSessionProvider.state
  if (signal.aborted || !session) return
  const given = Completion.read(isJsonMap(answer) ? answer : {})
  await finishRegistration(
    {
      ...session,
      imToken: given.imToken || session.imToken,
      nickname: given.nickname || sent.nickname,
      headPic: given.headPic || sent.headPic || session.headPic,
      sex: given.sex || normalizeGender(sent.sexType),
      userId: given.userId ?? session.userId,
    },
    signal,
  )
}
