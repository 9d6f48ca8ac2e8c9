import { parseBool, parseDecimal } from '~/core/json'
import { push } from '~/navigation/navigation'
import { page } from '~/navigation/pages'
import { type TouchEffects, withId } from '~/navigation/touchActions'
import { unavailable, unbuilt } from '~/navigation/unbuilt'

export const pages = {
  aiHall: page('/ai-hall', {
    load: unbuilt('AI 广场'),
    read: ({ query }) => ({ hideNav: parseBool(query('hideNav')), hideTop: parseBool(query('hideTop')) }),
  }),
  aiCreate: page('/ai-create', {
    load: unbuilt('创建 AI 伴侣'),
    read: ({ query }) => ({ robotId: parseDecimal(query('robotId') ?? '') }),
  }),
  aiMy: page('/ai-my', { load: unbuilt('我的 AI 伴侣') }),
  aiAudioCall: page('/ai-audio-call', { load: unbuilt('AI 语音通话'), feature: 'AI 语音通话' }),
}

export const openAiHall = () => push('/ai-hall')
/** What a call with an AI companion costs, and its start. */
export const showAiCall: (robotId: number) => Promise<void> = unavailable
/** Whether the user has paid. */
export const showAiChatPaySheet: (robotId: number) => Promise<boolean | undefined> = unavailable

export const touchActions: TouchEffects = {
  AIRobotList: openAiHall,
  AIChatPay: withId((id) => id > 0 && showAiChatPaySheet(id)),
}
