import { Asset } from '~/ui/pictures/Asset'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { type SignDetailItem, type SignInInfo, signInStreak } from '~/wallet/signIn/SignInInfo'
import { mineLook } from './mineLook'
import css from './NoloSignInCard.module.css'
import { openSignIn } from './openSignIn'

/** Shows for how many days in a row the user has signed in, and the reward of each day. A button opens the sign-in. */
export function NoloSignInCard({ info }: { info: SignInInfo }) {
  return (
    <section className={css.card}>
      <div className={css.head}>
        <h2>
          已连续签到<b>{signInStreak(info)}</b>天
        </h2>
        <button type="button" className={css.button} data-done={info.nowDaySigned} onClick={openSignIn}>
          {info.nowDaySigned ? '已签到' : '签到'}
        </button>
      </div>
      {info.signDetailList.length > 0 && (
        <div className={css.days}>
          {info.signDetailList.map((day) => (
            <Day key={day.dayIndex} day={day} />
          ))}
        </div>
      )}
    </section>
  )
}

function Day({ day }: { day: SignDetailItem }) {
  const { tips, hasSigned, dayIndex, pic, count, awardName } = day
  const { picture } = mineLook()
  const ownSign = <Asset name={picture('icon_mine_sign_logo_2.png')} width={30} height={30} />
  return (
    <button type="button" className={css.day} data-signed={hasSigned} onClick={openSignIn}>
      {tips ? (
        <span className={css.tips}>
          <Asset name={picture('icon_mine_sign_award.png')} width={42} height={16} />
          <span>{tips}</span>
        </span>
      ) : (
        <span className={css.caption}>{hasSigned ? '已签' : `${dayIndex}天`}</span>
      )}
      <span className={css.award}>
        <span className={css.picture}>
          {pic ? (
            <NetworkImageView url={pic} width={30} height={30} fit="contain" errorView={ownSign} />
          ) : (
            ownSign
          )}
        </span>
        <span className={css.name}>{awardName === '金币' ? `${count}金币` : awardName}</span>
      </span>
    </button>
  )
}
