import type { AnimEventBean } from '~/gift/giftEvents'
import type { ChatQuoteInfo } from '~/im/models/ChatBusinessInfo'
import type { ChatMessage } from '~/im/models/ChatMessage'
import type { ApiError } from '~/net/ApiError'
import type { MessageDetailModel } from '../models/MessageDetailModel'

/** How many stored messages are read at a time. */
export const HISTORY_PAGE = 20

/** What the chat page shows of one conversation. */
export interface ChatDetailState {
  /** Oldest first. */
  readonly messages: readonly ChatMessage[]
  /** Null until the service has answered. */
  readonly detail: MessageDetailModel | null
  /** The chat is being opened. */
  readonly isLoading: boolean
  /** An older page is being read. */
  readonly isLoadingMore: boolean
  /** Older messages may exist. */
  readonly hasMore: boolean
  /** Why the last load failed; "AI_OFFLINE" when the AI companion has been taken off. */
  readonly error: string | null
  /** The post that the next message quotes. */
  readonly pendingQuote: ChatQuoteInfo | null
  /** For ten seconds after a rise of the intimacy level. */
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

/** What the page does once, when it happens; see `ChatDetailNotifier.effects`. */
export type ChatEffect =
  /** A refusal that asks for a verification (code 1020). */
  | { readonly kind: 'sendError'; readonly error: ApiError }
  /** A hint beside the input, for so many seconds. */
  | { readonly kind: 'goldExpendBubble'; readonly content: string; readonly seconds: number }
  | { readonly kind: 'giftAnimation'; readonly animation: AnimEventBean; readonly isPeers: boolean }
  /** The balance is used up: the quick recharge sheet of this scene. */
  | { readonly kind: 'rechargeScene'; readonly scene: number }
  | { readonly kind: 'needAiChatPay' }
  | { readonly kind: 'levelUpFullScreen'; readonly text: string }
  /** The guide to the first income, once a user. */
  | { readonly kind: 'showRedAttention' }
