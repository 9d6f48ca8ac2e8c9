import { parseBool, parseDecimal } from '~/core/json'
import { withQuery } from '~/navigation/location'
import { push } from '~/navigation/navigation'
import { page } from '~/navigation/pages'
import { type TouchEffects, withId } from '~/navigation/touchActions'
import { codeOf } from '~/ui/dialogs/codeOf'
import { sellOverPage } from '~/wallet/public'

export const pages = {
  aiHall: page('/ai-hall', {
    load: () => import('./square/AiHallPage'),
    read: ({ query }) => ({ hideNav: parseBool(query('hideNav')), hideTop: parseBool(query('hideTop')) }),
  }),
  aiCreate: page('/ai-create', {
    load: () => import('./edit/AiCharacterEditPage'),
    read: ({ query }) => ({ robotId: parseDecimal(query('robotId') ?? '') ?? 0 }),
  }),
  aiMy: page('/ai-my', { load: () => import('./own/OwnAiCharactersPage') }),
  aiAudioCall: page('/ai-audio-call', {
    load: () => import('./call/AiAudioCallPage'),
    feature: 'AI 语音通话',
    once: true,
  }),
}

export const openAiHall = () => push('/ai-hall')
export const openOwnCompanions = () => push('/ai-my')
/** Opens the form for a new companion, or for the companion with this id. */
export const openAiCreate = (robotId?: number) => push(withQuery('/ai-create', { robotId: robotId ?? null }))

/** Opens the page of the present call with a companion. */
export const openAiAudioCall = () => void push('/ai-audio-call')
/** Shows what a call with an AI companion costs, and begins the call that the user chooses. */
export async function showAiCall(robotId: number): Promise<void> {
  const code = await codeOf(import('./call/openAiCallSheet'))
  await code?.openAiCallSheet(robotId)
}

/** Sells the card with which talking to a companion costs nothing. Gives whether the user has paid. */
export const showAiChatPaySheet = (robotId: number): Promise<boolean> =>
  sellOverPage(async () => {
    const code = await codeOf(import('./chatCard/openAiChatPaySheet'))
    return code?.openAiChatPaySheet(robotId)
  })

export const touchActions: TouchEffects = {
  AIRobotList: openAiHall,
  AIChatPay: withId((id) => id > 0 && showAiChatPaySheet(id)),
}
