import { Asset } from '~/ui/pictures/Asset'
import { sizeInAddress } from '~/ui/pictures/sizeInAddress'
import { MineOffers } from './MineOffers'
import { MineTile } from './MineTile'
import { mineLook } from './mineLook'
import css from './NoloBenefitsCard.module.css'
import type { UserDetailInfo } from './UserDetailInfo'

/** The service's offers. Three functions make one large tile and two small ones; more than three make a strip. */
export function NoloBenefitsCard({ info }: { info: UserDetailInfo }) {
  const { functionList: functions, activityList: activities, firstRecharge } = info
  return (
    <MineOffers title="优惠福利">
      {functions.length > 0 && (
        <div className={css.functions} data-count={Math.min(functions.length, 4)}>
          {functions.map(({ icon, ...action }, index) => (
            <MineTile key={index} picture={icon} {...action}>
              {firstRecharge && functions.length === 3 && index === 0 && (
                <Asset
                  name={mineLook().picture('icon_first_recharge_tag.png')}
                  label="首充"
                  height={20}
                  className={css.mark}
                />
              )}
            </MineTile>
          ))}
        </div>
      )}
      {activities.length > 0 && (
        <div className={css.activities}>
          {activities.map(({ resUrl, ...action }, index) => {
            const { width, height } = sizeInAddress(resUrl) ?? { width: 1, height: 1 }
            return (
              <div key={index} style={{ aspectRatio: `${width} / ${height}` }}>
                <MineTile picture={resUrl} {...action} />
              </div>
            )
          })}
        </div>
      )}
    </MineOffers>
  )
}
