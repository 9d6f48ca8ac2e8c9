import { useEffect, useState } from 'react'
import { sleep, unawaited } from '~/core/signals'
import { log } from '~/platform/log'
import { Asset } from '~/ui/pictures/Asset'
import { useWatch } from '~/ui/useWatch'
import type { ChatDetailNotifier } from '../../state/ChatDetailNotifier'
import { cpTasks } from '../../state/CpTasks'
import css from './CpTaskCard.module.css'

/** The present task of two close friends. The last one that is known stands there until the service has answered. */
export function CpTaskCard({ chat }: { chat: ChatDetailNotifier }) {
  const friendId = chat.targetIdNumber
  const areCp = useWatch(chat, ({ detail }) => detail?.cp)
  const task = useWatch(cpTasks, (tasks) => tasks.find((each) => each.friendId === friendId)?.task)
  const [isOver, setOver] = useState(false)
  useEffect(() => {
    if (areCp === false) cpTasks().set(friendId, null)
    if (!areCp || !friendId) return
    const closed = new AbortController()
    const load = async () => {
      const { ttl = 0 } = (await cpTasks().load(friendId, closed.signal)) ?? {}
      if (ttl <= 0) return
      await sleep(ttl * 1000, closed.signal)
      setOver(true)
    }
    unawaited(load(), (error) => log.error('获取好友任务引导失败: ', error))
    return () => closed.abort()
  }, [areCp, friendId])
  if (!task || isOver) return null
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
