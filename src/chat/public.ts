import { isJsonMap } from '~/core/json'
import { bringToTop } from '~/navigation/bringToTop'
import { goMainTab } from '~/navigation/goMainTab'
import { withQuery } from '~/navigation/location'
import { pageStack } from '~/navigation/navigation'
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

/**
 * Opens the chat with somebody. If it is open already, the pages above it close, or stay below it when it opens anew to
 * quote something: a second page of it would have a draft of its own.
 */
export async function openChat(
  peerId: string,
  { nickname = '', quoteInfo = null }: ChatOpening = {},
): Promise<void> {
  const path = chatPath(peerId)
  if (quoteInfo === null && pageStack.returnTo(path)) return
  await bringToTop(path, chatLocation(peerId, nickname), quoteInfo && { quoteInfo })
}

/**
 * Opens the chat of a message that the user is told of, which may come in the middle of a form. So the pages above a
 * chat that is open already stay open, below it.
 */
export const openToldChat = (peerId: string, nickname = ''): void =>
  void bringToTop(chatPath(peerId), chatLocation(peerId, nickname))

/** Replaces the chat on top by another. Here too the pages above a chat that is open already stay open, below it. */
export function switchChat(peerId: string, nickname: string): void {
  const open = pageStack.pages.find(({ path }) => path === chatPath(peerId))
  pageStack.replaceTop(chatLocation(peerId, nickname))
  if (open) pageStack.close(open.key)
}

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

const privateChat = withText((peerId) => openToldChat(peerId))

export const touchActions: TouchEffects = {
  Message: () => goMainTab('message'),
  PrivateChat: privateChat,
  打开私聊: privateChat,
}
