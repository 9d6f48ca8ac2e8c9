import { showToast } from '../feedback/toast'

/** Popups of features that lower folders and server-driven actions open. */
export interface FeaturePopups {
  /** Ends when the popup is closed. */
  signIn: (callbacks?: {
    onSigned?: () => void
    onClosed?: () => void
    onFailed?: () => void
  }) => Promise<void>
  chargeRelation: (value: string) => Promise<void>
  /** Whether the user has paid. */
  aiChatPay: (robotId: number) => Promise<boolean | undefined>
  /** Buying coins without leaving the page; the scene says what they are wanted for. Whether the user has paid. */
  quickRecharge: (scene: number) => Promise<boolean | undefined>
  /** What two friends' intimacy allows them. */
  intimacyDetail: (friendId: number, text: string) => Promise<void>
  /** Gifts for somebody. */
  giftPanel: (peerId: string) => Promise<void>
  /** The same gift in return. */
  returnGift: (peerId: string, giftId: number) => Promise<void>
  /** Gives the text that the user has chosen to send. */
  quickReplies: () => Promise<string | undefined>
  /** What a call with an AI companion costs, and its start. */
  aiCall: (robotId: number) => Promise<void>
}

const opened: Partial<FeaturePopups> = {}

export const featurePopups = {
  register<K extends keyof FeaturePopups>(name: K, open: FeaturePopups[K]): void {
    opened[name] = open
  },
}

async function unavailable(): Promise<undefined> {
  showToast('功能不可用')
}

export const showSignInPopup: FeaturePopups['signIn'] = (callbacks) =>
  (opened.signIn ?? unavailable)(callbacks)
export const showChargeRelationDialog: FeaturePopups['chargeRelation'] = (value) =>
  (opened.chargeRelation ?? unavailable)(value)
export const showAiChatPaySheet: FeaturePopups['aiChatPay'] = (robotId) =>
  (opened.aiChatPay ?? unavailable)(robotId)
export const showRechargeFastBottomSheet: FeaturePopups['quickRecharge'] = (scene) =>
  (opened.quickRecharge ?? unavailable)(scene)
export const showIntimacyDetailSheet: FeaturePopups['intimacyDetail'] = (friendId, text) =>
  (opened.intimacyDetail ?? unavailable)(friendId, text)
export const showGiftPanel: FeaturePopups['giftPanel'] = (peerId) => (opened.giftPanel ?? unavailable)(peerId)
export const showReturnGift: FeaturePopups['returnGift'] = (peerId, giftId) =>
  (opened.returnGift ?? unavailable)(peerId, giftId)
export const showQuickReplies: FeaturePopups['quickReplies'] = () => (opened.quickReplies ?? unavailable)()
export const showAiCall: FeaturePopups['aiCall'] = (robotId) => (opened.aiCall ?? unavailable)(robotId)
