import { IconTextChip } from '~/ui/controls/IconTextChip'
import { usePainted } from '~/ui/motion/usePainted'
import { Asset } from '~/ui/pictures/Asset'
import { AvatarView } from '~/ui/pictures/AvatarView'
import { useVoiceAtOnce } from '../voice/useVoiceAtOnce'
import { useVoiceSign } from '../voice/useVoiceSign'
import { JoinedCards } from './cards/Card'
import { CertificationCard } from './cards/CertificationCard'
import { LevelsCard } from './cards/LevelsCard'
import { NoloFactsCard } from './cards/NoloFactsCard'
import { NoloWishTagsCard } from './cards/NoloWishTagsCard'
import { PostsCard } from './cards/PostsCard'
import css from './NoloUserHomePage.module.css'
import { makerOf, type PersonalInfo } from './PersonalInfo'
import { UserHomeBadges } from './UserHomeBadges'
import { UserHomeFrame } from './UserHomeFrame'
import { UserPhotoCarousel } from './UserPhotoCarousel'
import { userHomeSubLine } from './userHomeFacts'
import { userHomeLook } from './userHomeLook'
import { VoicePlayingBadge } from './VoicePlayingBadge'

/** A person's home page in the `nolo` edition. */
export default function NoloUserHomePage({ userId }: { userId: number }) {
  return <UserHomeFrame userId={userId} Content={Content} />
}

function Content({ detail }: { detail: PersonalInfo }) {
  const isPainted = usePainted()
  const hasLevel = [detail.userLevel, detail.charmLevel].some((level) => level !== null && level > 0)
  return (
    <>
      <UserPhotoCarousel detail={detail} />
      <Info detail={detail} />
      {isPainted && (
        <div className={css.cards}>
          <PostsCard detail={detail} />
          <NoloFactsCard detail={detail} />
          <NoloWishTagsCard wish={detail.mySign.trim()} tags={detail.tagList} />
          <JoinedCards>
            <CertificationCard detail={detail} />
            {hasLevel && <LevelsCard detail={detail} />}
          </JoinedCards>
        </div>
      )}
    </>
  )
}

/** The block that lies half on the pictures: voice sign, distance, name and facts. */
function Info({ detail }: { detail: PersonalInfo }) {
  const { nickname, vip, distance, voice, programInfo } = detail
  const facts = userHomeSubLine(detail)
  const maker = makerOf(detail)
  const { picture } = userHomeLook()
  return (
    <header className={css.info}>
      <div className={css.chips}>
        {voice?.voiceUrl && <VoiceChip detail={detail} />}
        {distance && <IconTextChip icon={picture('icon_location_white')}>{distance}</IconTextChip>}
      </div>
      {programInfo?.living && (
        <span className={css.live}>
          <Asset name={picture('icon_sd_anchor')} width={12} height={12} />
          直播中
        </span>
      )}
      <div className={css.person}>
        <AvatarView url={detail.headPic} size={60} />
        <div>
          <div className={css.names}>
            <h1 className={css.name} data-vip={vip}>
              {nickname}
            </h1>
            <UserHomeBadges detail={detail} />
          </div>
          {facts && <p className={css.facts}>{facts}</p>}
        </div>
      </div>
      {maker && <p className={css.maker}>{maker}</p>}
    </header>
  )
}

function VoiceChip({ detail }: { detail: PersonalInfo }) {
  const { playing, seconds, label, toggle } = useVoiceSign(detail)
  useVoiceAtOnce(detail, toggle)
  return (
    <button type="button" className={css.voice} aria-label={label} onClick={toggle}>
      <VoicePlayingBadge label={`${seconds}s`} active={playing} />
    </button>
  )
}
