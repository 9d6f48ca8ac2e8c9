import { guarded } from '~/core/guarded'
import { openPublishTrend } from '~/feed/public'
import { openOnlineServicePage, showCommonShareSheet, showInviteShareSheet } from '~/media/public'
import { downloadApk, isApkAddress } from '~/net/services/downloadApk'
import { log } from '~/platform/log'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { showToast } from '~/ui/feedback/toast'
import { showRechargeFastBottomSheet } from '~/wallet/public'

/** What web pages can ask of the page or sheet that shows them. Missing handlers are ignored or have a fallback. */
export interface H5ActionHandlers {
  onClose(): void
  onRechargeSuccess?(): void
  onReload?(): void
  onCommonShare?(shareKeyType: string, relateId: string): unknown
  onInviteFriend?(applyType: string, shareKeyId: string | null): unknown
  onOpenCustomerService?(): unknown
  onShowAutoLoadReward?(sceneType: string): void
  onJumpToRecharge?(): unknown
  onDownloadApk?(url: string): unknown
}

interface Owner {
  readonly signal: AbortSignal
  /** Closes the page; `recharged` is true when the user has paid there. */
  close(recharged?: true): void
  reload(): void
}

/** Makes the handlers for a web page that fills the screen. */
export function webPageHandlers({ signal, close, reload }: Owner): H5ActionHandlers {
  let recharged: true | undefined
  return {
    onClose: () => close(recharged),
    onRechargeSuccess() {
      recharged = true
      showToast('充值成功')
    },
    onReload: reload,
    ...shareHandlers(signal),
    onOpenCustomerService: () => openOnlineServicePage(),
    onShowAutoLoadReward(sceneType) {
      log(`showAutoLoadReward sceneType=${sceneType}`)
      showToast('激励广告能力暂未接入')
    },
    onJumpToRecharge: () => showRechargeFastBottomSheet(0),
    onDownloadApk: (url) => download(url, signal),
  }
}

/** Makes the handlers for a sheet. Its web page is loaded anew after sharing, which may have changed it. */
export function webSheetHandlers({ signal, close, reload }: Owner): H5ActionHandlers {
  return {
    onClose: close,
    ...shareHandlers(signal, reload),
  }
}

/** Opens the share sheets. A second tap while a sheet is open is ignored. */
const shareHandlers = (signal: AbortSignal, onClosed = () => {}) => ({
  onCommonShare: guarded(async (shareKeyType: string, relateId: string) => {
    const result = await showCommonShareSheet(relateId, shareKeyType, signal)
    if (signal.aborted) return
    onClosed()
    if (result?.publishDraft) void openPublishTrend({ draft: result.publishDraft })
  }),
  onInviteFriend: guarded((applyType: string, shareKeyId: string | null) =>
    showInviteShareSheet(applyType, shareKeyId, signal),
  ),
})

/** Downloads an app package, which is then installed: only from known hosts, and after asking the user. */
async function download(url: string, signal: AbortSignal): Promise<void> {
  if (!isApkAddress(url)) return showToast('安装包来源不受信任')
  const question = { title: '下载安装包', confirmText: '下载', signal }
  if (!(await showConfirmDialog(`将从 ${new URL(url).host} 下载并安装应用`, question))) return
  showToast((await downloadApk(url)) ? '已开始下载' : '下载失败，请稍后再试')
}
