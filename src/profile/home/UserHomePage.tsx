import { useCallback, useEffect, useState } from 'react'
import { openMyDynamic } from '~/feed/public'
import { usePage, usePageCovered } from '~/navigation/usePage'
import { ApiError } from '~/net/ApiError'
import { openLevelCenter } from '~/profile/public'
import { IconTextChip } from '~/ui/controls/IconTextChip'
import { StatusView } from '~/ui/feedback/StatusView'
import { useWatch } from '~/ui/useWatch'
import { onVoiceTap } from '../voice/onVoiceTap'
import { useVoiceSignPlayer } from '../voice/useVoiceSignPlayer'
import { CertificationCard } from './cards/CertificationCard'
import { FactsCard } from './cards/FactsCard'
import { LevelsCard } from './cards/LevelsCard'
import { PostsCard } from './cards/PostsCard'
import { SignatureCard } from './cards/SignatureCard'
import { TagsCard } from './cards/TagsCard'
import type { PersonalInfo } from './PersonalInfo'
import { UserHomeAppBar } from './UserHomeAppBar'
import { UserHomeBottomBar } from './UserHomeBottomBar'
import { UserHomeInfoHeader } from './UserHomeInfoHeader'
import css from './UserHomePage.module.css'
import { userHomePages } from './UserHomePageNotifier'
import { UserPhotoCarousel } from './UserPhotoCarousel'
import { useStrikeUpHint } from './useStrikeUpHint'
import { useUserHomeActions } from './useUserHomeActions'

/** After so many pixels of scrolling the bar at the top is white. */
const BAR_FILLED_AT = 220

export default function UserHomePage({ userId }: { userId: number }) {
  const detail = useWatch(userHomePages, (pages) => pages.get(userId)?.detail)
  const error = useWatch(userHomePages, (pages) => pages.get(userId)?.error)
  const load = useCallback(() => userHomePages().load(userId), [userId])
  useEffect(() => void load(), [load])

  if (detail) return <Loaded detail={detail} />
  return (
    <div className={css.page}>
      <UserHomeAppBar nickname="" filled={0} plain />
      {!error && <div className={css.noPhotos} />}
      <div className={css.status}>
        <WithoutDetail error={error} retry={load} />
      </div>
    </div>
  )
}

function WithoutDetail({ error, retry }: { error: unknown; retry: () => Promise<void> }) {
  if (!error) return <StatusView kind="loading" message="加载中.." />
  // The service has its reasons: another try would not help.
  if (error instanceof ApiError) return <StatusView kind="empty" message={error.message} />
  return <StatusView kind="error" onButton={retry} />
}

function Loaded({ detail }: { detail: PersonalInfo }) {
  const { userId, nickname, isSelf } = detail
  const [filled, setFilled] = useState(0)
  const [hint, cancelHint] = useStrikeUpHint(detail)
  const actions = useUserHomeActions(detail, cancelHint)
  return (
    <div className={css.page}>
      <UserHomeAppBar
        nickname={nickname}
        filled={filled}
        plain={photosOf(detail).length === 0}
        onMore={isSelf ? undefined : actions.showMore}
      />
      <div
        className={css.scroller}
        data-scroller
        onScroll={({ currentTarget }) =>
          setFilled(Math.min(1, Math.max(0, currentTarget.scrollTop / BAR_FILLED_AT)))
        }
      >
        <Header detail={detail} />
        <div className={css.cards}>
          <SignatureCard text={detail.mySign} />
          <PostsCard
            pictures={detail.latestPostPic}
            count={detail.postNum}
            onTap={() => void openMyDynamic({ userId, nickname, isSelf })}
          />
          <FactsCard detail={detail} />
          <TagsCard tags={detail.tagList} />
          <CertificationCard detail={detail} />
          <LevelsCard detail={detail} onTap={() => void openLevelCenter()} />
        </div>
      </div>
      <UserHomeBottomBar
        detail={detail}
        hint={hint}
        greeting={actions.greeting}
        onEditProfile={() => void actions.editProfile()}
        onVideoCall={actions.videoCall}
        onChat={actions.chat}
        onStrikeUp={() => void actions.strikeUp()}
      />
    </div>
  )
}

/** The pictures, and on them the place, the voice sign and the name. */
function Header({ detail }: { detail: PersonalInfo }) {
  const { isSelf, ipLocation, distance, voice } = detail
  return (
    <div className={css.header}>
      <div className={css.noPhotos}>
        <UserPhotoCarousel
          photos={photosOf(detail)}
          videoUrl={detail.videoUrl}
          videoCover={detail.videoPic}
          viewedUserId={isSelf ? 0 : detail.userId}
        />
      </div>
      <div className={css.info}>
        <div className={css.chips}>
          {ipLocation && (
            <IconTextChip icon="assets/images/user_home/icon_user_pager_ip.png">{ipLocation}</IconTextChip>
          )}
          {(voice?.voiceUrl || isSelf) && <VoiceSignChip detail={detail} />}
          {distance && (
            <IconTextChip icon="assets/images/user_home/icon_location_white.png">{distance}</IconTextChip>
          )}
        </div>
        <UserHomeInfoHeader detail={detail} />
      </div>
    </div>
  )
}

function VoiceSignChip({ detail }: { detail: PersonalInfo }) {
  const { signal } = usePage()
  const length = detail.voice?.length ?? 0
  const [{ playing, remaining }, player] = useVoiceSignPlayer(length)
  usePageCovered(() => player.pause())
  const seconds = remaining < 1 ? length : remaining
  return (
    <IconTextChip
      icon="assets/images/user_home/icon_user_pager_voice_play.png"
      label={`${playing ? '暂停' : ''}语音签名 ${seconds}s`}
      onClick={() => void onVoiceTap(detail, player, signal)}
    >
      {seconds < 1 ? '语音签名' : `${seconds}s`}
    </IconTextChip>
  )
}

function photosOf({ picList, headPic }: PersonalInfo): readonly string[] {
  const photos = picList.filter((url) => url.trim() !== '')
  return photos.length === 0 && headPic.trim() ? [headPic] : photos
}
