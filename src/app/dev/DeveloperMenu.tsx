import { shownEdition } from '~/core/editions'
import { readStoredHeadPic } from '~/core/KeyValueStore'
import { sleep } from '~/core/signals'
import { handleTouchAction } from '~/navigation/handleTouchAction'
import { push } from '~/navigation/navigation'
import { usePage } from '~/navigation/usePage'
import { NavBar } from '~/ui/controls/NavBar'
import { codeOf } from '~/ui/dialogs/codeOf'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { showTaskLoadingOverlay } from '~/ui/feedback/loading'
import { showToast } from '~/ui/feedback/toast'
import { useWatch } from '~/ui/useWatch'
import { showRechargeFastBottomSheet, showVipCenterSheet } from '~/wallet/public'
import css from './DeveloperMenu.module.css'
import { showEditionDialog } from './showEditionDialog'
import { showTestMessageDialog } from './showTestMessageDialog'

/** A page to try out what is hard to reach by hand. No other page leads here; it opens under its own path only. */
export default function DeveloperMenu() {
  const { signal } = usePage()
  const { name, code } = useWatch(shownEdition)
  const tiles: [title: string, subtitle: string, tap: () => unknown][] = [
    ['渠道切换', `${name}(${code})`, () => showEditionDialog(signal)],
    ['加载测试', '弹出加载遮罩', () => testLoading(signal)],
    ['VIP 底部弹窗', '弹出 VIP 开通弹窗', () => showVipCenterSheet()],
    ['快捷充值弹窗', '弹出 RechargeFastBottomSheet', () => showRechargeFastBottomSheet()],
    ['来电弹窗(视频)', '假数据视频来电', () => testIncomingCall(true)],
    ['来电弹窗(语音)', '假数据语音来电', () => testIncomingCall(false)],
    ['红娘页', '打开红娘牵线', () => push('/matchmaker')],
    ['PostPager 独立动态广场', 'handleTouch(PostPager)', () => handleTouchAction('PostPager', '')],
    ['给指定 ID 发消息', '测厂商推送点击', () => showTestMessageDialog(signal)],
    ['测试 Bugly', '触发崩溃上报', () => testCrash(signal)],
  ]
  return (
    <div className={css.page}>
      <NavBar title="开发人员测试" className={css.bar} />
      <ul className={css.tiles}>
        {tiles.map(([title, subtitle, tap]) => (
          <li key={title}>
            <button type="button" className={css.tile} onClick={() => void tap()}>
              {title}
              <span className={css.subtitle}>{subtitle}</span>
            </button>
          </li>
        ))}
      </ul>
    </div>
  )
}

async function testLoading(signal: AbortSignal): Promise<void> {
  const overlay = showTaskLoadingOverlay('请稍后...', signal)
  await sleep(4000, signal).catch(() => {})
  overlay?.close()
}

/** Shows a call of somebody who does not exist, with the user's own picture. */
async function testIncomingCall(isVideo: boolean): Promise<void> {
  const code = await codeOf(import('~/call/incoming/showIncomingCallInvitation'))
  code?.showIncomingCallInvitation({
    nickname: '测试来电',
    headPic: readStoredHeadPic() ?? '',
    isVideo,
    priceLine: isVideo ? '视频聊天20金币/分钟' : '语音聊天10金币/分钟',
    accept: () => showToast(isVideo ? '已接听视频(测试)' : '已接听语音(测试)'),
    refuse: () => showToast('已拒绝来电(测试)'),
  })
}

async function testCrash(signal: AbortSignal): Promise<void> {
  const confirmed = await showConfirmDialog('点击确认将抛出一个未捕获异常，触发 Bugly 上报。', {
    title: 'Bugly 崩溃测试',
    confirmText: '确认崩溃',
    signal,
  })
  if (!confirmed) return
  setTimeout(() => {
    throw new Error('Bugly 崩溃测试：手动触发的异常')
  })
}
