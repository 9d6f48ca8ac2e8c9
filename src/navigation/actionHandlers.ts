import { showToast } from '~/ui/feedback/toast'

export interface ChatCallRequest {
  readonly userId: number
  readonly source: string
  readonly media: 'Video' | 'Voice' | 'All'
  /** What is known of the other side before the call says more. */
  readonly nickname?: string
  readonly headPic?: string
  readonly sex?: 'male' | 'female' | null
}

/** What other features and actions from the server can start in a feature, beside opening its pages. */
export interface ActionHandlers {
  startCallWithPriceSheet(request: ChatCallRequest): Promise<void>
  /** What a call with an AI companion costs, and its start. */
  showAiCall(robotId: number): Promise<void>
  /** Whether the download has been started. */
  downloadApk(url: string): Promise<boolean | undefined>

  showSignInPopup(): Promise<void>
  showChargeRelationDialog(value: string): Promise<void>
  /** Whether the user has paid. */
  showAiChatPaySheet(robotId: number): Promise<boolean | undefined>
  /** Coins without leaving the page; the scene says what they are wanted for. Whether the user has paid. */
  showRechargeFastBottomSheet(scene: number): Promise<boolean | undefined>
  /** What two friends' intimacy allows them. */
  showIntimacyDetailSheet(friendId: number, text: string): Promise<void>
  showGiftPanel(peerId: string): Promise<void>
  /** The same gift in return. */
  showReturnGift(peerId: string, giftId: number): Promise<void>
  /** Gives the text that the user has chosen to send. */
  showQuickReplies(): Promise<string | undefined>
}

async function unavailable(): Promise<undefined> {
  showToast('功能不可用')
}

/**
 * Each feature fills in its own; until then the user reads that it is not there:
 *
 *     actionHandlers.showGiftPanel = showGiftPanel
 */
export const actionHandlers: ActionHandlers = {
  startCallWithPriceSheet: unavailable,
  showAiCall: unavailable,
  downloadApk: unavailable,
  showSignInPopup: unavailable,
  showChargeRelationDialog: unavailable,
  showAiChatPaySheet: unavailable,
  showRechargeFastBottomSheet: unavailable,
  showIntimacyDetailSheet: unavailable,
  showGiftPanel: unavailable,
  showReturnGift: unavailable,
  showQuickReplies: unavailable,
}
