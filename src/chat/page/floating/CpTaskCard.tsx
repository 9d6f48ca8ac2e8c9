import { useEffect, useState } from 'react'
import type { SingleCpTask } from '~/social/cp/CpGuideInfo'
import { Asset } from '~/ui/pictures/Asset'
import { useWatch } from '~/ui/useWatch'
import { followCpTask } from '../../actions/followCpTask'
import type { ChatDetailNotifier } from '../../state/ChatDetailNotifier'
import css from './CpTaskCard.module.css'

/** The present task of two close friends. */
export function CpTaskCard({ chat }: { chat: ChatDetailNotifier }) {
  const areCp = useWatch(chat, ({ detail }) => detail?.cp ?? false)
  const [task, setTask] = useState<SingleCpTask | null>(null)
  useEffect(() => {
    if (!areCp || !chat.targetIdNumber) return
    const following = new AbortController()
    void followCpTask(chat.targetIdNumber, setTask, following.signal)
    return () => following.abort()
  }, [areCp, chat])
  if (!areCp || !task) return null
  return (
    <section className={css.card} aria-label="好友任务">
      <h2 className={css.title}>好友任务</h2>
      <div className={css.body}>
        <div className={css.task}>
          <b>
            {task.taskName}（{task.nowCount}/{task.totalCount}）
          </b>
          <p>{task.taskDesc}</p>
        </div>
        <span className={css.award}>+{task.awardSweetValue}</span>
        <span className={css.intimacy}>
          <Asset name="assets/images/intimate/icon_intimacy_value.png" width={17} height={15} />
          亲密度
        </span>
      </div>
    </section>
  )
}
