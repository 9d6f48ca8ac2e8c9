import { showAiChatPaySheet, showChargeRelationDialog, showSignInPopup } from '~/ui/dialogs/featurePopups'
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

/** What an action from the server can start beside opening a page. Each feature fills in its own. */
export interface ActionHandlers {
  startCallWithPriceSheet(request: ChatCallRequest): unknown
  downloadApk(url: string): unknown
  showAiChatPaySheet(id: number): unknown
  showChargeRelationDialog(value: string): unknown
  showSignInPopup(): unknown
}

const unavailable = () => showToast('功能不可用')

/**
 *     actionHandlers.downloadApk = downloadApk
 *
 * Popups register with `featurePopups`, from where pages open them too.
 */
export const actionHandlers: ActionHandlers = {
  startCallWithPriceSheet: unavailable,
  downloadApk: unavailable,
  showAiChatPaySheet,
  showChargeRelationDialog,
  showSignInPopup,
}
