import { parseBool, parseDecimal } from '~/core/json'
import { withQuery } from '~/navigation/location'
import { push } from '~/navigation/navigation'
import { page } from '~/navigation/pages'
import { type TouchEffects, withId } from '~/navigation/touchActions'
import { unavailable, unbuilt } from '~/navigation/unbuilt'
import { codeOf } from '~/ui/dialogs/codeOf'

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
  aiAudioCall: page('/ai-audio-call', { load: unbuilt('AI 语音通话'), feature: 'AI 语音通话' }),
}

export const openAiHall = () => push('/ai-hall')
export const openOwnCompanions = () => push('/ai-my')
/** Makes a companion, or changes the one of this id. */
export const openAiCreate = (robotId?: number) => push(withQuery('/ai-create', { robotId: robotId ?? null }))
/** What a call with an AI companion costs, and its start. */
export const showAiCall: (robotId: number) => Promise<void> = unavailable

/** Sells the card with which one talks with a companion for nothing. Gives whether the user has paid. */
export async function showAiChatPaySheet(robotId: number): Promise<boolean> {
  const code = await codeOf(import('./chatCard/openAiChatPaySheet'))
  return (await code?.openAiChatPaySheet(robotId)) ?? false
}

export const touchActions: TouchEffects = {
  AIRobotList: openAiHall,
  AIChatPay: withId((id) => id > 0 && showAiChatPaySheet(id)),
}
