import { currentEdition } from '~/core/editions'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import css from './SignInDialog.module.css'
import type { SignDetailItem, SignInInfo } from './SignInInfo'

/** The days of the cycle with their rewards; the last day is larger. */
export function SignInDays({ info: { signDetailList, nowDayIndex } }: { info: SignInInfo }) {
  return (
    <ol className={css.daysList} data-edition={currentEdition().code}>
      {signDetailList.map((item) => (
        <Day key={item.dayIndex} item={item} isToday={item.currentIndex || item.dayIndex === nowDayIndex} />
      ))}
    </ol>
  )
}

function Day({ item, isToday }: { item: SignDetailItem; isToday: boolean }) {
  const { hasSigned, dayIndex, pic, count, awardName } = item
  return (
    <li data-signed={hasSigned} data-today={isToday && !hasSigned}>
      <span>{hasSigned ? '已签到' : `第${dayIndex}天`}</span>
      <span className={css.prize}>
        {pic && <NetworkImageView url={pic} width={40} height={40} fit="contain" eager />}
      </span>
      <span className={css.count}>
        {count}
        {awardName}
      </span>
    </li>
  )
}
