import { Asset } from '~/ui/pictures/Asset'
import css from './MineFunctionCard.module.css'
import { MineOffers } from './MineOffers'
import { MineTile } from './MineTile'
import type { AdInfo, MineFunction } from './UserDetailInfo'

interface Props {
  functions: readonly MineFunction[]
  activities: readonly AdInfo[]
  firstRecharge: boolean
}

/** The tiles that the service sends. The activities are shown only below functions. */
export function MineFunctionCard({ functions, activities, firstRecharge }: Props) {
  if (functions.length === 0) return null
  const isMarked = firstRecharge && functions.length === 3
  return (
    <MineOffers title="超值活动">
      <div className={css.row} data-size={functions.length > 2 ? 'large' : 'small'}>
        {functions.map(({ icon, ...action }, index) => (
          <MineTile key={index} picture={icon} {...action}>
            {isMarked && index === 0 && (
              <Asset
                name="assets/images/mine/icon_first_recharge_tag.png"
                label="首充"
                width={54}
                height={25}
                className={css.mark}
              />
            )}
          </MineTile>
        ))}
      </div>
      {activities.length > 0 && (
        <div className={css.row} data-size="small">
          {activities.map(({ resUrl, ...action }, index) => (
            <MineTile key={index} picture={resUrl} {...action} />
          ))}
        </div>
      )}
    </MineOffers>
  )
}
