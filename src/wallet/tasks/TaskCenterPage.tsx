import { useEffect, useState } from 'react'
import { moments } from '~/core/moments'
import { handleTouchAction } from '~/navigation/handleTouchAction'
import { nameOfTouchAction } from '~/navigation/nameOfTouchAction'
import { usePage, usePageShown } from '~/navigation/usePage'
import { NavBar } from '~/ui/controls/NavBar'
import { StatusView } from '~/ui/feedback/StatusView'
import { assetUrl } from '~/ui/pictures/Asset'
import { BannerCarouselView } from '~/ui/pictures/BannerCarouselView'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { useMoments } from '~/ui/useMoments'
import { useRetryAfterOutage } from '~/ui/useRetryAfterOutage'
import { useWatch } from '~/ui/useWatch'
import css from './TaskCenterPage.module.css'
import type { TaskType, UserTask } from './TaskHomeInfo'
import { TaskHomeNotifier } from './TaskHomeNotifier'

/** From this scroll distance on, in px, the bar needs a background, or the list would run into the title. */
const BAR_OFFSET = 30
const ground = { backgroundImage: `url(${assetUrl('assets/images/mine/task-bg.png')})` }

/** The tasks for which the user gets coins; each leads to the place where it is done. */
export default function TaskCenterPage() {
  const { signal } = usePage()
  const [tasks] = useState(() => new TaskHomeNotifier(signal))
  const { data, isLoading, error } = useWatch(tasks)
  const [hasScrolled, setScrolled] = useState(false)

  useEffect(() => void tasks.load(), [tasks])
  // Some tasks are done in sheets over this page, which stays shown. Others come with a new day.
  const { signedIn, membershipChanged, coinsBought, networkBack, userBack } = moments
  useMoments([signedIn, membershipChanged, coinsBought, networkBack, userBack], () => tasks.refresh())
  usePageShown(() => void tasks.refresh())
  useRetryAfterOutage(error, () => tasks.refresh())

  return (
    <div className={css.page} style={ground}>
      <div className={css.bar} style={hasScrolled ? ground : undefined}>
        <NavBar title="任务中心" clear light />
      </div>
      {isLoading ? null : !data ? (
        <StatusView
          kind="empty"
          message="加载失败，请重试"
          buttonText="重新加载"
          onButton={() => tasks.load()}
        />
      ) : data.typeList.length === 0 ? (
        <StatusView kind="empty" message="暂无任务" />
      ) : (
        <div
          className={css.list}
          onScroll={({ currentTarget }) => setScrolled(currentTarget.scrollTop > BAR_OFFSET)}
        >
          <BannerCarouselView
            items={data.adList}
            picture={({ resUrl }) => resUrl}
            name={({ touchType }) => nameOfTouchAction(touchType)}
            onTap={({ touchType, touchValue }) => handleTouchAction(touchType, touchValue)}
            height="calc(60 / 390 * 100cqw)"
          />
          {data.typeList.map((type, index) => (
            <Group key={type.taskType || index} type={type} />
          ))}
        </div>
      )}
    </div>
  )
}

function Group({ type: { taskType, taskTypeName, taskList } }: { type: TaskType }) {
  if (taskList.length === 0) return null
  return (
    <section className={css.group}>
      <h2 style={{ backgroundImage: `url(${assetUrl('assets/images/mine/mine_task_center_title_bg.png')})` }}>
        {taskTypeName}
        {taskType === 'New' && <small>New</small>}
      </h2>
      {taskList.map((task, index) => (
        <Task key={task.taskCode || index} task={task} />
      ))}
    </section>
  )
}

function Task({ task }: { task: UserTask }) {
  const { taskName, taskDesc, awardPic, awardInfo, taskStatus, touchType, touchValue } = task
  const isDone = taskStatus === 'Finish'
  return (
    <div className={css.task}>
      <div className={css.words}>
        <b>{taskName}</b>
        <span className={css.award}>
          {awardPic && <NetworkImageView url={awardPic} width={15} height={15} />}
          <span>{awardInfo}</span>
        </span>
        <p>{taskDesc}</p>
      </div>
      <button
        type="button"
        className={css.go}
        disabled={isDone}
        aria-label={`${taskName}：${isDone ? '已完成' : '去完成'}`}
        onClick={() => handleTouchAction(touchType, touchValue, taskName)}
      >
        {isDone ? '已完成' : '去完成'}
      </button>
    </div>
  )
}
