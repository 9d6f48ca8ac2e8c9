import { useEffect, useState } from 'react'
import { Button } from '~/ui/controls/Button'
import { TabBar } from '~/ui/controls/TabBar'
import { TabPager } from '~/ui/controls/TabPager'
import { type CloseDialog, openSheet } from '~/ui/dialogs/openDialog'
import { StatusView } from '~/ui/feedback/StatusView'
import { showToast } from '~/ui/feedback/toast'
import { Icon } from '~/ui/pictures/Icon'
import { useActive } from '~/ui/useShown'
import { useWatch } from '~/ui/useWatch'
import type { QuickReplyBean } from './FastReplyBean'
import { quickReplies } from './QuickReplyNotifier'
import { QuickReplySection } from './QuickReplySection'
import css from './QuickReplySheet.module.css'
import { showAddQuickReplyDialog } from './showAddQuickReplyDialog'

/** Opens the sheet with quick replies; gives the text that the user has chosen to send. */
export function openQuickReplySheet(signal?: AbortSignal): Promise<string | undefined> {
  return openSheet<string>((close, closed) => <QuickReplySheet close={close} closed={closed} />, {
    label: '快捷回复',
    signal,
  })
}

interface Props {
  close: CloseDialog<string>
  closed: AbortSignal
}

function QuickReplySheet({ close, closed }: Props) {
  const { isLoading, error, own, hot } = useWatch(quickReplies)
  const [tab, setTab] = useState(0)
  const active = useActive()
  // In a chat that lay over the sheet the user may have sent some of them, too.
  useEffect(() => {
    if (active) void quickReplies().load()
  }, [active])

  const pickOwn = ({ content, remainTimes }: QuickReplyBean) => {
    if (remainTimes !== null && remainTimes <= 0) showToast('该招呼语使用次数已用完')
    else close(content)
  }
  const section = (
    items: readonly QuickReplyBean[] | null,
    list: (items: readonly QuickReplyBean[]) => React.ReactNode,
  ) => {
    if (items) return list(items)
    return error !== null && <StatusView kind="error" error={error} onButton={() => quickReplies().load()} />
  }
  const ownSection = () =>
    section(own, (items) => (
      <QuickReplySection
        items={items}
        onSelect={pickOwn}
        onDelete={({ replyId }) => quickReplies().delete(replyId)}
      />
    ))
  const hotSection = () =>
    section(hot, (items) => (
      <QuickReplySection isHot items={items} onSelect={({ content }) => close(content)} />
    ))

  return (
    <div className={css.sheet}>
      <header className={css.header}>
        <button type="button" className={css.close} aria-label="关闭" onClick={() => close()}>
          <Icon name="close" size={20} />
        </button>
        <TabBar tabs={['招呼语', '热聊话题']} selected={tab} onSelect={setTab} className={css.tabs} />
        <Button kind="text" className={css.add} onClick={() => void showAddQuickReplyDialog(closed)}>
          添加
        </Button>
      </header>
      {isLoading ? (
        <StatusView kind="loading" message="加载中.." />
      ) : (
        <TabPager pages={[ownSection, hotSection]} selected={tab} onSelect={setTab} />
      )}
    </div>
  )
}
