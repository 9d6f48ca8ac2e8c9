import { weChatService } from '~/core/sdk/WeChatService'
import { platform } from '~/platform/current'
import { Button } from '~/ui/controls/Button'
import { openDialog } from '~/ui/dialogs/openDialog'
import { showToast } from '~/ui/feedback/toast'
import { showClipboardPermissionNoticeOnce } from '~/ui/helpers/showClipboardPermissionNoticeOnce'
import { Asset } from '~/ui/pictures/Asset'
import { helpCodeIn, rememberHelpCode } from '../helpCodes'
import css from './copyPassword.module.css'

/** Copies a share code to the clipboard, and offers to open WeChat, where the user can paste it. */
export async function copyPassword(code: string, sheet: AbortSignal): Promise<void> {
  if (code === '') return showToast('暂无可复制口令')
  if (!(await showClipboardPermissionNoticeOnce(sheet))) return
  // The clipboard comes first: WebKit takes it for the user's doing only right after the tap.
  await Promise.all([platform.clipboard.write(code), rememberHelpCode(helpCodeIn(code))])
  if (sheet.aborted) return
  const wantsWeChat = await openDialog<true>((close) => <PasswordCopied onWeChat={() => close(true)} />, {
    label: '口令复制成功',
    signal: sheet,
  })
  if (wantsWeChat) await openWeChatApp(sheet)
}

async function openWeChatApp(sheet: AbortSignal): Promise<void> {
  const isInstalled = await weChatService.isWeChatInstalled()
  if (sheet.aborted) return
  if (!isInstalled) showToast('请先安装微信')
  else if (!platform.openOutside('weixin://')) showToast('拉起微信失败')
}

const PasswordCopied = ({ onWeChat }: { onWeChat: () => void }) => (
  <div className={css.card}>
    <h2>口令复制成功</h2>
    <p>快去粘贴分享好友吧～</p>
    <Asset
      name="assets/images/web_share/common/icon_guide_wx_share.webp"
      className={css.guide}
      fit="contain"
    />
    <Button wide height={46} onClick={onWeChat}>
      前往微信分享
    </Button>
  </div>
)
