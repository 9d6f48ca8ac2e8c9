import { useEffect, useRef } from 'react'
import { handleTouchAction } from '~/navigation/handleTouchAction'
import { wantsLessMotion } from '~/ui/motion/wantsLessMotion'
import { Asset } from '~/ui/pictures/Asset'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { currentStep, ladderOf, type Stage, type Step } from './ladder'
import type { SingleIntimatePrivilege } from './PrivateIntimateInfo'
import css from './PrivilegeLadder.module.css'

/** How many steps after the current step are in sight when the panel opens. */
const AHEAD = 3

const icons: Readonly<Record<Stage, string>> = {
  current: 'icon_intimate_level_current',
  next: 'icon_intimate_level_next',
  done: 'icon_intimate_level_done',
  unfinished: 'icon_intimate_level_unlock_no_complete',
  locked: 'icon_intimate_level_lock',
}
const tags = { Current: '当前解锁', Next: '下一阶段', '': '' } as const

interface Props {
  privileges: readonly SingleIntimatePrivilege[]
  level: number
}

/** The privileges of all intimacy levels, from the first to the last. */
export function PrivilegeLadder({ privileges, level }: Props) {
  const list = useRef<HTMLOListElement>(null)
  useEffect(() => {
    const last =
      list.current?.children[Math.min(currentStep(privileges, level) + AHEAD, privileges.length - 1)]
    if (!list.current || !(last instanceof HTMLElement)) return
    const top = last.offsetTop + last.offsetHeight - list.current.clientHeight
    list.current.scrollTo({ top, behavior: wantsLessMotion() ? 'instant' : 'smooth' })
  }, [privileges, level])
  return (
    <ol ref={list} className={css.ladder} data-scroller>
      {ladderOf(privileges, level).map((step, at) => (
        <li key={at} className={css.step}>
          <Asset name={`assets/images/intimate/${icons[step.stage]}.png`} className={css.icon} />
          <Card {...step} />
        </li>
      ))}
    </ol>
  )
}

function Card({ privilege, place, stage }: Step) {
  const { intimateLevel, icon, action, suffix, attach, status, touch } = privilege
  return (
    <div className={css.card} data-stage={stage}>
      <p className={css.gift}>
        <b>Lv.{intimateLevel}</b>
        {icon && (
          <NetworkImageView
            url={icon}
            width={20}
            height={20}
            fit="contain"
            placeholder={null}
            errorView={null}
          />
        )}
        <span className={css.words}>
          {action} <b>{privilege.privilege}</b> {suffix}
        </span>
      </p>
      {attach && <p className={css.attach}>{attach}</p>}
      {place && <span className={css.tag}>{tags[place]}</span>}
      {status === 'WaitComplete' ? (
        <span className={css.waiting}>待完成</span>
      ) : (
        touch.icon && (
          <button
            type="button"
            className={css.touch}
            aria-label={`${action}${privilege.privilege}`}
            onClick={() => touch.touchType && handleTouchAction(touch.touchType, touch.touchValue)}
          >
            <NetworkImageView
              url={touch.icon}
              width={66}
              height={22}
              fit="contain"
              placeholder={null}
              errorView={null}
            />
          </button>
        )
      )}
    </div>
  )
}
