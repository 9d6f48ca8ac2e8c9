import { isJsonMap } from '~/core/json'
import { goMainTab } from '~/navigation/goMainTab'
import { withQuery } from '~/navigation/location'
import { pageStack, push } from '~/navigation/navigation'
import { page } from '~/navigation/pages'
import { type TouchEffects, withText } from '~/navigation/touchActions'
import { codeOf } from '~/ui/dialogs/codeOf'

export const pages = {
  chat: page('/chat/:id', {
    load: () => import('./page/ChatPage'),
    read: ({ id, query, extra }) => ({
      id,
      nickname: query('nickname') ?? '',
      quoteInfo: isJsonMap(extra) ? (extra.quoteInfo ?? null) : null,
    }),
    feature: '即时消息',
    once: true,
  }),
  chatSetting: page('/chat-setting/:id', {
    load: () => import('./settings/ChatSettingsPage'),
    read: ({ id, query }) => ({
      id,
      nickname: query('nickname') ?? '',
      avatarUrl: query('avatarUrl') ?? '',
    }),
    feature: '即时消息',
  }),
}

interface ChatOpening {
  nickname?: string
  quoteInfo?: unknown
}

export const openChat = (peerId: string, { nickname = '', quoteInfo = null }: ChatOpening = {}) =>
  push(chatLocation(peerId, nickname), quoteInfo && { quoteInfo })

/** Replaces the chat on top by another. */
export const switchChat = (peerId: string, nickname: string): void =>
  pageStack.replaceTop(chatLocation(peerId, nickname))

/** Whether the user is reading the chat with somebody. */
export const isChatOpen = (peerId: string): boolean => pageStack.top?.path === chatPath(peerId)

const chatPath = (peerId: string): string => `/chat/${encodeURIComponent(peerId)}`
const chatLocation = (peerId: string, nickname: string): string =>
  withQuery(chatPath(peerId), { nickname: nickname.trim() && nickname })

/** Shows the quick replies; gives the text that the user has chosen to send. */
export async function showQuickReplies(signal?: AbortSignal): Promise<string | undefined> {
  const code = await codeOf(import('./quickReplies/QuickReplySheet'))
  return code?.openQuickReplySheet(signal)
}

const privateChat = withText((peerId) => openChat(peerId))

export const touchActions: TouchEffects = {
  Message: () => goMainTab('message'),
  PrivateChat: privateChat,
  打开私聊: privateChat,
}
