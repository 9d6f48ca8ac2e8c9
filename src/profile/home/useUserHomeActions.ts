import { startCallWithPriceSheet } from '~/call/public'
import { openChat } from '~/chat/public'
import { genderKey } from '~/core/gender'
import { handleStrikeUpError } from '~/home/strikeUp/handleStrikeUpError'
import { usePage } from '~/navigation/usePage'
import { openReportSubmit } from '~/settings/public'
import { showActionSheet } from '~/ui/dialogs/showActionSheet'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { tellFailure } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { useGuarded } from '~/ui/useGuarded'
import { isCompanionInfo, type PersonalInfo } from './PersonalInfo'
import { userHomePages } from './UserHomePageNotifier'

const NOT_GREETED = '搭讪失败，请稍后重试'

/** What the buttons of a home page do, in every edition. */
export function useUserHomeActions(detail: PersonalInfo, onStruckUp: () => void) {
  const { userId, nickname, headPic, sex } = detail
  const { signal, covered } = usePage()

  const [strikeUp, greeting] = useGuarded(
    async () => {
      const result = await userHomePages().payAndGreet(userId)
      if (result.outcome === 'dropped') return
      if (result.outcome === 'failed') return showToast(result.message || NOT_GREETED)
      if (signal.aborted) return
      onStruckUp()
      showToast('搭讪成功')
    },
    (error) => handleStrikeUpError(error, NOT_GREETED, !(signal.aborted || covered)),
  )

  const [setBlack] = useGuarded(
    async (black: boolean) => {
      await userHomePages().setBlack(userId, black)
      if (!signal.aborted) showToast(black ? '拉黑成功' : '取消拉黑成功')
    },
    (error) => tellFailure(error, '操作失败: '),
  )

  const block = async () => {
    const sure = await showConfirmDialog('加入黑名单，你们将相互不能给对方发送消息', {
      title: '加入黑名单',
      signal,
    })
    if (sure) await setBlack(true)
  }

  const showMore = () => {
    const blacklist = detail.black
      ? { text: '取消拉黑', action: () => setBlack(false) }
      : { text: '拉黑', action: block }
    void showActionSheet(
      [
        { text: '举报', action: () => void openReportSubmit(userId) },
        ...(isCompanionInfo(detail) ? [] : [blacklist]),
        { text: '', note: '举报后，官方会在24小时内审核并处理。' },
      ],
      { showCancel: true, signal },
    )
  }

  return {
    strikeUp,
    greeting,
    showMore,
    chat: () => void openChat(String(userId), { nickname }),
    videoCall: () =>
      void startCallWithPriceSheet({
        userId,
        nickname: nickname || '用户',
        headPic,
        sex: genderKey(sex),
        source: 'Home',
        media: 'Video',
      }),
  }
}
