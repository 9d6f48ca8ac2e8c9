import { parseDecimal } from '~/core/json'
import { conversationList } from '~/im/conversations/ConversationListNotifier'
import { usePage } from '~/navigation/usePage'
import { openPersonalHome, setBlack } from '~/profile/public'
import { openReportSubmit } from '~/settings/public'
import { loadPaidRelation, paidRelationTitle } from '~/social/paidRelation/paidRelation'
import { NavBar } from '~/ui/controls/NavBar'
import { Switch } from '~/ui/controls/Switch'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { tellFailure } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { useGuarded } from '~/ui/useGuarded'
import { useWatch } from '~/ui/useWatch'
import css from './ChatSettingsPage.module.css'
import { ChatSettingsHeaderRow, ChatSettingsRow } from './ChatSettingsRow'
import { useChatSetting } from './useChatSetting'

interface Props {
  id: string
  /** The name that is shown until the service has answered. */
  nickname: string
  avatarUrl: string
}

/** The page with the user's settings for the chat with somebody. */
export default function ChatSettingsPage({ id, nickname, avatarUrl }: Props) {
  const { signal } = usePage()
  const friendId = Math.max(0, parseDecimal(id) ?? 0)
  const { detail, setting } = useChatSetting(friendId)
  const isMuted = useWatch(conversationList, ({ doNotDisturbIds }) => doNotDisturbIds.includes(id))

  const [mute] = useGuarded(async () => {
    const done = await conversationList().setDoNotDisturb(id, !isMuted)
    if (!done && !signal.aborted) showToast('操作失败，请稍后重试')
  })
  const [toggleBlacklist, isToggling] = useGuarded(
    async () => {
      const isBlack = await setting.isBlack()
      const sure = isBlack
        ? await showConfirmDialog('确定将对方移除黑名单吗？', { title: '将对方移除黑名单', signal })
        : await showConfirmDialog('加入黑名单，你们将相互不能给对方发送消息', { title: '加入黑名单', signal })
      if (!sure) return
      await setBlack(friendId, !isBlack)
      if (signal.aborted) return
      setting.blackChanged(!isBlack)
      showToast(isBlack ? '取消拉黑成功' : '拉黑成功')
    },
    (error) => tellFailure(error, '操作失败: '),
  )
  const [showPaidRelation, isLoadingRelation] = useGuarded(
    async () => {
      const info = await loadPaidRelation({ friendId }, { signal })
      const options = { title: paidRelationTitle(info), confirmText: '我知道了', showCancel: false, signal }
      await showConfirmDialog(<p className={css.terms}>{info.content}</p>, options)
    },
    (error) => tellFailure(error, '加载失败: ', signal),
  )

  /** Runs the action only for a person with a number: of others nothing is known but the conversation. */
  const ifKnown = (action: () => unknown) => (friendId > 0 ? () => void action() : undefined)
  return (
    <main className={css.page}>
      <NavBar title="聊天详情" />
      <div className={css.content} data-scroller>
        <ChatSettingsHeaderRow
          avatar={detail?.headPic || avatarUrl}
          name={detail?.nickname || nickname}
          level={detail?.intimateLevel ?? 0}
          sign={detail?.mySign ?? ''}
          onTap={ifKnown(() => openPersonalHome(friendId))}
        />
        <div className={css.rows}>
          <ChatSettingsRow
            title="消息免打扰"
            trailing={<Switch on={isMuted} label="消息免打扰" onChange={() => void mute()} />}
          />
          <ChatSettingsRow
            title="举报"
            showArrow
            topDivider
            onTap={ifKnown(() => openReportSubmit(friendId))}
          />
          <ChatSettingsRow
            title="拉黑"
            subtitle={detail?.blacklistSign ? '已添加至黑名单' : ''}
            active={!isToggling}
            showArrow
            topDivider
            onTap={ifKnown(toggleBlacklist)}
          />
          {detail?.chargeRelationDesc && (
            <ChatSettingsRow
              title={detail.chargeRelationDesc}
              active={!isLoadingRelation}
              showArrow
              topDivider
              onTap={ifKnown(showPaidRelation)}
            />
          )}
        </div>
      </div>
    </main>
  )
}
