import { openAuthCenter } from '~/account/public'
import { isFemaleGender } from '~/core/gender'
import { openVipCenter } from '~/wallet/public'
import { MineVipCard } from './MineVipCard'
import { mineLook } from './mineLook'
import { RealPersonBanner } from './RealPersonBanner'
import type { UserDetailInfo } from './UserDetailInfo'

/** The membership; a woman whose portrait has not been checked is asked for that first. */
export function MineMemberCard({ info: { userBasic, vipInfo } }: { info: UserDetailInfo }) {
  if (isFemaleGender(userBasic?.sex) && !userBasic?.headRealPeople) {
    return <RealPersonBanner onTap={() => void openAuthCenter()} />
  }
  return (
    <MineVipCard
      vip={vipInfo}
      onTap={() => void openVipCenter({ triggerType: mineLook().membershipTrigger })}
    />
  )
}
