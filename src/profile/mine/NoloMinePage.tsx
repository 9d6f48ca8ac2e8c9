import { Asset } from '~/ui/pictures/Asset'
import { MineBanner } from './MineBanner'
import { MineFrame } from './MineFrame'
import { MineMemberCard } from './MineMemberCard'
import css from './MinePage.module.css'
import { MineServiceList } from './MineServiceList'
import { MineShortcutBar } from './MineShortcutBar'
import { mineLook } from './mineLook'
import { NoloBenefitsCard } from './NoloBenefitsCard'
import { NoloMineHeader } from './NoloMineHeader'
import marks from './NoloMinePage.module.css'
import { NoloSignInCard } from './NoloSignInCard'

/** The mine page of the `nolo` edition. */
export default function NoloMinePage() {
  return (
    <MineFrame>
      {(info) => (
        <>
          <NoloMineHeader user={info.userBasic} isMember={info.vipInfo?.opened ?? false} />
          <div className={css.blocks}>
            <MineMemberCard info={info} />
            <MineShortcutBar info={info} rechargeMark={info.firstRecharge && <FirstRechargeMark />} />
            <NoloBenefitsCard info={info} />
            {info.signInInfo && <NoloSignInCard info={info.signInInfo} />}
            <MineBanner items={info.adList} />
            <MineServiceList info={info} />
          </div>
        </>
      )}
    </MineFrame>
  )
}

const FirstRechargeMark = () => (
  <Asset
    name={mineLook().picture('bg_sign_in_title.png')}
    label="首充"
    height={18.5}
    className={marks.firstRecharge}
  />
)
