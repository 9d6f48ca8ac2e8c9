import { useEffect, useState } from 'react'
import { userIdProvider } from '~/core/session'
import { openMyDynamic } from '~/feed/public'
import { usePage, usePageCovered } from '~/navigation/usePage'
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
  const detail = useWatch(userHomePages, (pages) => pages.get(userId)?.detail ?? null)
  // Before the first load has begun there is nothing to show either.
  const loading = useWatch(userHomePages, (pages) => pages.get(userId)?.loading ?? true)
  const [filled, setFilled] = useState(0)
  const [hint, cancelHint] = useStrikeUpHint(detail)
  const actions = useUserHomeActions(userId, detail, cancelHint)

  useEffect(() => void userHomePages().load(userId), [userId])

  const bar = (
    <UserHomeAppBar
      nickname={detail?.nickname ?? ''}
      filled={filled}
      plain={photosOf(detail).length === 0}
      onMore={detail?.isSelf ? undefined : actions.showMore}
    />
  )
  if (loading && !detail) {
    return (
      <div className={css.page}>
        {bar}
        <div className={css.noPhotos} />
        <div className={css.loading}>
          <StatusView kind="loading" message="加载中.." />
        </div>
      </div>
    )
  }
  return (
    <div className={css.page}>
      {bar}
      <div
        className={css.scroller}
        data-scroller
        onScroll={({ currentTarget }) =>
          setFilled(Math.min(1, Math.max(0, currentTarget.scrollTop / BAR_FILLED_AT)))
        }
      >
        <Header userId={userId} detail={detail} />
        <div className={css.cards}>
          <SignatureCard text={detail?.mySign ?? ''} />
          <PostsCard
            pictures={detail?.latestPostPic ?? []}
            count={detail?.postNum ?? 0}
            onTap={() =>
              void openMyDynamic({ userId, nickname: detail?.nickname, isSelf: detail?.isSelf ?? false })
            }
          />
          <FactsCard detail={detail} />
          <TagsCard tags={detail?.tagList ?? []} />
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
function Header({ userId, detail }: { userId: number; detail: PersonalInfo | null }) {
  const isOwn = useWatch(userIdProvider) === userId
  const photos = photosOf(detail)
  return (
    <div className={css.header}>
      <div className={css.noPhotos}>
        <UserPhotoCarousel
          photos={photos}
          videoUrl={detail?.videoUrl ?? ''}
          videoCover={detail?.videoPic ?? ''}
          viewedUserId={isOwn ? 0 : userId}
        />
      </div>
      <div className={css.info}>
        <div className={css.chips}>
          {detail?.ipLocation && (
            <IconTextChip icon="assets/images/user_home/icon_user_pager_ip.png">
              {detail.ipLocation}
            </IconTextChip>
          )}
          {(detail?.voice?.voiceUrl || isOwn) && <VoiceSignChip detail={detail} />}
          {detail?.distance && (
            <IconTextChip icon="assets/images/user_home/icon_location_white.png">
              {detail.distance}
            </IconTextChip>
          )}
        </div>
        <UserHomeInfoHeader detail={detail} />
      </div>
    </div>
  )
}

function VoiceSignChip({ detail }: { detail: PersonalInfo | null }) {
  const { signal } = usePage()
  const length = detail?.voice?.length ?? 0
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

function photosOf(detail: PersonalInfo | null): readonly string[] {
  const photos = detail?.picList.filter((url) => url.trim() !== '') ?? []
  return photos.length === 0 && detail?.headPic.trim() ? [detail.headPic] : photos
}
