import { MineBanner } from './MineBanner'
import { MineFrame } from './MineFrame'
import { MineFunctionCard } from './MineFunctionCard'
import { MineHeader } from './MineHeader'
import { MineMemberCard } from './MineMemberCard'
import css from './MinePage.module.css'
import { MineServiceList } from './MineServiceList'
import { MineShortcutBar } from './MineShortcutBar'

export default function MinePage() {
  return (
    <MineFrame>
      {(info) => (
        <>
          <MineHeader user={info.userBasic} />
          <div className={css.blocks}>
            <MineMemberCard info={info} />
            <MineShortcutBar info={info} />
            <MineFunctionCard
              functions={info.functionList}
              activities={info.activityList}
              firstRecharge={info.firstRecharge}
            />
            <MineBanner items={info.adList} />
            <MineServiceList info={info} />
          </div>
        </>
      )}
    </MineFrame>
  )
}
