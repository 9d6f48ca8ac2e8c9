import { openAuthCenter } from '~/account/public'
import { isFemaleGender } from '~/core/gender'
import { openVipCenter } from '~/wallet/public'
import { MineVipCard } from './MineVipCard'
import { mineLook } from './mineLook'
import { RealPersonBanner } from './RealPersonBanner'
import type { UserDetailInfo } from './UserDetailInfo'

/** The card of the membership. A woman whose portrait hasn't been checked sees the invitation to the check instead. */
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
