import { StatusView } from '~/ui/feedback/StatusView'
import { Asset } from '~/ui/pictures/Asset'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import type { SingleCpTask } from '../cp/CpGuideInfo'
import type { CpSpaceNotifier } from './CpSpaceNotifier'
import css from './CpTaskTab.module.css'
import { IntimacySign } from './IntimacySign'
import { Loaded } from './Loaded'
import type { SingleCpTaskAward } from './spaceModels'

/** The rewards for being close, and the tasks by which two friends get closer. */
export function CpTaskTab({ space }: { space: CpSpaceNotifier }) {
  return (
    <Loaded of={space.tasks}>
      {({ awardList, taskList }) =>
        awardList.length + taskList.length === 0 ? (
          <StatusView kind="empty" message="暂无任务" />
        ) : (
          // biome-ignore lint/a11y/noNoninteractiveTabindex: keys scroll it
          <ul className={css.list} tabIndex={0}>
            {awardList.map((award) => (
              <Award key={award.awardContent} award={award} />
            ))}
            {taskList.map((task) => (
              <Task key={task.taskCode} task={task} />
            ))}
          </ul>
        )
      }
    </Loaded>
  )
}

const HEART = '[爱心]'

function Award({ award }: { award: SingleCpTaskAward }) {
  const { awardContent, awardPic } = award
  const at = awardContent.indexOf(HEART)
  return (
    <li className={css.award}>
      <div>
        <p className={css.text}>
          {at < 0 ? (
            awardContent
          ) : (
            <>
              {awardContent.slice(0, at)}
              <IntimacySign />
              {awardContent.slice(at + HEART.length)}
            </>
          )}
        </p>
        <span className={css.bar}>
          <span style={{ width: `${awardProgress(award)}%` }} />
        </span>
      </div>
      {awardPic && <NetworkImageView url={awardPic} width={61} height={50} />}
    </li>
  )
}

/** Progress in percent. The bar begins a little above zero, so that it can be seen. */
export function awardProgress({ sweetValue, needSweetValue }: SingleCpTaskAward): number {
  if (needSweetValue < 1) return 0
  return Math.min(100, Math.max(0, Math.trunc(((sweetValue * 100) / needSweetValue) * 0.95 + 5)))
}

function Task({ task }: { task: SingleCpTask }) {
  return (
    <li className={css.task}>
      <div>
        <p className={css.text}>{task.taskName}</p>
        <p className={css.what}>{task.taskDesc}</p>
      </div>
      {task.taskStatus === 'Expired' ? (
        <span className={css.expired}>已失效</span>
      ) : (
        <span className={css.value}>
          +{task.awardSweetValue}
          <span>
            <IntimacySign />
            亲密度
          </span>
        </span>
      )}
      {task.taskStatus === 'Finish' && (
        <Asset
          name="assets/images/icon_cp_task_done.png"
          width={63}
          height={37}
          label="已完成"
          className={css.done}
        />
      )}
    </li>
  )
}
