import { IconTextChip } from '~/ui/controls/IconTextChip'
import { usePainted } from '~/ui/motion/usePainted'
import { useVoiceSign } from '../voice/useVoiceSign'
import { CertificationCard } from './cards/CertificationCard'
import { FactsCard } from './cards/FactsCard'
import { LevelsCard } from './cards/LevelsCard'
import { PostsCard } from './cards/PostsCard'
import { SignatureCard } from './cards/SignatureCard'
import { TagsCard } from './cards/TagsCard'
import type { PersonalInfo } from './PersonalInfo'
import { UserHomeFrame } from './UserHomeFrame'
import { UserHomeInfoHeader } from './UserHomeInfoHeader'
import css from './UserHomePage.module.css'
import { UserPhotoCarousel } from './UserPhotoCarousel'
import { userHomeLook } from './userHomeLook'

export default function UserHomePage({ userId }: { userId: number }) {
  return <UserHomeFrame userId={userId} Content={Content} />
}

function Content({ detail }: { detail: PersonalInfo }) {
  const isPainted = usePainted()
  return (
    <>
      <UserPhotoCarousel detail={detail} />
      <Info detail={detail} />
      {isPainted && (
        <div className={css.cards}>
          <SignatureCard text={detail.mySign} />
          <PostsCard detail={detail} />
          <FactsCard detail={detail} />
          <TagsCard tags={detail.tagList} />
          <CertificationCard detail={detail} />
          <LevelsCard detail={detail} />
        </div>
      )}
    </>
  )
}

/** The block that lies on the pictures: place, voice sign, distance and name. */
function Info({ detail }: { detail: PersonalInfo }) {
  const { isSelf, ipLocation, distance, voice } = detail
  const { picture } = userHomeLook()
  return (
    <div className={css.info}>
      <div className={css.chips}>
        {ipLocation && <IconTextChip icon={picture('icon_user_pager_ip')}>{ipLocation}</IconTextChip>}
        {(voice?.voiceUrl || isSelf) && <VoiceSignChip detail={detail} />}
        {distance && <IconTextChip icon={picture('icon_location_white')}>{distance}</IconTextChip>}
      </div>
      <UserHomeInfoHeader detail={detail} />
    </div>
  )
}

function VoiceSignChip({ detail }: { detail: PersonalInfo }) {
  const { seconds, label, toggle } = useVoiceSign(detail)
  return (
    <IconTextChip icon={userHomeLook().picture('icon_user_pager_voice_play')} label={label} onClick={toggle}>
      {seconds < 1 ? '语音签名' : `${seconds}s`}
    </IconTextChip>
  )
}
