import type { ReactNode } from 'react'
import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import css from './VerifyEntryCard.module.css'

interface Props {
  /** Whether the verification is passed; undefined until that is known. */
  hasRealPeople: boolean | undefined
  hasRealName: boolean | undefined
  /** The reward for a verification, shown beside its title. */
  realPeopleAward?: ReactNode
  realNameAward?: ReactNode
  onRealPeople: () => void
  onRealName: () => void
}

/** The two verifications in the profile editor. A passed verification can't be tapped. */
export function VerifyEntryCard(props: Props) {
  return (
    <section className={css.card}>
      <Entry
        title="真人认证"
        icon="real_prople"
        done={props.hasRealPeople}
        award={props.realPeopleAward}
        onTap={props.onRealPeople}
      />
      <Entry
        title="实名认证"
        icon="real_name"
        done={props.hasRealName}
        award={props.realNameAward}
        onTap={props.onRealName}
      />
    </section>
  )
}

interface EntryProps {
  title: string
  icon: string
  done: boolean | undefined
  award: ReactNode
  onTap: () => void
}

function Entry({ title, icon, done, award, onTap }: EntryProps) {
  return (
    <button type="button" className={css.row} disabled={done} onClick={onTap}>
      <span className={css.title}>
        {title}
        {award}
      </span>
      <Asset
        name={`assets/images/mine/mine_icon_home_jiu_${icon}${done ? '' : '_no'}.png`}
        width={19}
        height={19}
        fallback={<Icon name="check" size={19} color={done ? 'var(--color-online)' : 'var(--color-icon)'} />}
      />
      <span className={done ? css.done : css.open}>
        {done === undefined ? '' : done ? '已认证' : '未认证'}
      </span>
      <Asset name="assets/images/mine/icon_arrow_home_page.png" width={16} height={16} />
    </button>
  )
}
