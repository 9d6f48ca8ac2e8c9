import type { ChatUser } from '~/im/models/ChatUser'
import { StatusView } from '~/ui/feedback/StatusView'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import type { SingleAnniversary } from '../cp/CpGuideInfo'
import css from './CpAnniversaryTab.module.css'
import { CpPartnerAvatar } from './CpPartnerAvatar'
import type { CpSpaceNotifier } from './CpSpaceNotifier'
import { Loaded } from './Loaded'

interface Pair {
  male: ChatUser
  other: ChatUser
}

/** The days that the two friends should remember, such as birthdays. */
export function CpAnniversaryTab({ space, ...pair }: Pair & { space: CpSpaceNotifier }) {
  return (
    <Loaded of={space.anniversaries}>
      {({ dayList }) =>
        dayList.length === 0 ? (
          <StatusView kind="empty" message="暂无纪念日" />
        ) : (
          // biome-ignore lint/a11y/noNoninteractiveTabindex: keys scroll it
          <ul className={css.list} tabIndex={0}>
            {dayList.map((entry) => (
              <Entry key={`${entry.festival} ${entry.userId}`} entry={entry} {...pair} />
            ))}
          </ul>
        )
      }
    </Loaded>
  )
}

function Entry({ entry, male, other }: Pair & { entry: SingleAnniversary }) {
  const { diffDays, festivalName, festivalDesc, pic } = entry
  const isBirthday = entry.birthday === 'True'
  const person = entry.userId === other.userId && entry.userId !== male.userId ? other : male
  return (
    <li className={css.entry}>
      <CpPartnerAvatar user={isBirthday ? person : other} size={40} />
      <div className={css.words}>
        <p className={css.name}>
          {diffDays === 0 ? '今天是' : '距离'}
          {isBirthday ? `${person.nickname}生日` : festivalName}
        </p>
        {diffDays > 0 && (
          <p className={css.left}>
            还有<b>{diffDays}</b>天
          </p>
        )}
        {diffDays === 0 && !isBirthday && <p className={css.left}>{festivalDesc}</p>}
      </div>
      {!isBirthday ? (
        <CpPartnerAvatar user={male} size={40} />
      ) : pic ? (
        <NetworkImageView url={pic} width={61} height={50} />
      ) : (
        <span className={css.blank} />
      )}
    </li>
  )
}
