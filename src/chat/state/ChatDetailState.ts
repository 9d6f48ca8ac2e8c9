import type { AnimEventBean } from '~/gift/giftEvents'
import type { ChatQuoteInfo } from '~/im/models/ChatBusinessInfo'
import type { ChatMessage } from '~/im/models/ChatMessage'
import type { ApiError } from '~/net/ApiError'
import type { MessageDetailModel } from '../models/MessageDetailModel'

/** The number of stored messages that are read at a time. */
export const HISTORY_PAGE = 20

/** The state of one conversation that the chat page shows. */
export interface ChatDetailState {
  /** The messages, the oldest first. */
  readonly messages: readonly ChatMessage[]
  /** The service's details of the chat; null until it has answered. */
  readonly detail: MessageDetailModel | null
  /** Whether the chat is being opened. */
  readonly isLoading: boolean
  /** Whether an older page is being read. */
  readonly isLoadingMore: boolean
  /** Whether there may be older messages. */
  readonly hasMore: boolean
  /** Why the service refuses the chat, or else why the last load failed; "AI_OFFLINE": the companion was taken off. */
  readonly error: string | null
  /** The post that the next message quotes; null when there is none. */
  readonly pendingQuote: ChatQuoteInfo | null
  /** Whether the sign for a new intimacy level is shown, for ten seconds after the rise. */
  readonly showLevelUpBanner: boolean
  readonly levelUpText: string
}

export const emptyChat: ChatDetailState = {
  messages: [],
  detail: null,
  isLoading: true,
  isLoadingMore: false,
  hasMore: true,
  error: null,
  pendingQuote: null,
  showLevelUpBanner: false,
  levelUpText: '',
}

/** Something that the page has to show once; see `ChatDetailNotifier.effects`. */
export type ChatEffect =
  /** A refusal that asks for a verification (code 1020). */
  | { readonly kind: 'sendError'; readonly error: ApiError }
  /** A hint that stands beside the input for so many seconds. */
  | { readonly kind: 'goldExpendBubble'; readonly content: string; readonly seconds: number }
  | { readonly kind: 'giftAnimation'; readonly animation: AnimEventBean; readonly isPeers: boolean }
  /** The user has too few coins: the sheet of this scene offers some. */
  | { readonly kind: 'rechargeScene'; readonly scene: number }
  | { readonly kind: 'needAiChatPay' }
  | { readonly kind: 'levelUpFullScreen'; readonly text: string }
  /** The guide to the first income, which a user sees once. */
  | { readonly kind: 'showRedAttention' }
