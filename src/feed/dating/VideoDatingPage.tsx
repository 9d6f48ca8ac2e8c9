import { memo, useEffect, useMemo, useState } from 'react'
import { openAuthCenter, openPublishVideo } from '~/account/public'
import { moments } from '~/core/moments'
import type { HomeUserCard } from '~/home/lists/HomeUserCard'
import { type RecommendStripFrame, recommendStripProvider } from '~/home/lists/RecommendStripNotifier'
import type { AdItem } from '~/im/models/ChatHomeInfo'
import { handleTouchAction } from '~/navigation/handleTouchAction'
import { popupQueue } from '~/navigation/PopupQueue'
import { usePage } from '~/navigation/usePage'
import { TitledPage } from '~/ui/controls/TitledPage'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { PagedListView } from '~/ui/lists/PagedListView'
import { ScrollSpeed, ScrollSpeedContext } from '~/ui/lists/ScrollSpeed'
import { Asset } from '~/ui/pictures/Asset'
import { BannerCarouselView } from '~/ui/pictures/BannerCarouselView'
import { useGuarded } from '~/ui/useGuarded'
import { useMoments } from '~/ui/useMoments'
import { useWatch } from '~/ui/useWatch'
import { AutoplayArea, useAutoplay } from '../autoplay/AutoplayArea'
import { middleCard } from '../autoplay/rules'
import { VideoDatingCard } from './VideoDatingCard'
import css from './VideoDatingPage.module.css'

/** How many people are listed before the adverts. */
const BEFORE_ADVERTS = 8
/** How many people fill a screen; they are drawn at once when the list opens. */
const FIRST = 8

/** People to meet by video, each with a film. */
export default function VideoDatingPage() {
  const people = useWatch(recommendStripProvider, (state) => state.items)
  const films = useMemo(
    () => people.map(({ videoUrl, userId }) => (videoUrl?.trim() ? userId : null)),
    [people],
  )
  const [speed] = useState(() => new ScrollSpeed())
  const frame = useWatch(recommendStripProvider, ({ data }) => data?.frame)
  useEffect(() => {
    void recommendStripProvider().reload()
    // A user who comes back from the verification may now take part.
    return popupQueue().verified.subscribe(() => void recommendStripProvider().reloadChanged())
  }, [])
  useMoments([moments.userBackLater], () => recommendStripProvider().renew())
  const adverts = frame && frame.adList.length > 0 && <Adverts items={frame.adList} />
  return (
    <TitledPage title="视频交友">
      <ScrollSpeedContext value={speed}>
        <AutoplayArea films={films} rule={middleCard}>
          <PagedListView<HomeUserCard>
            list={recommendStripProvider}
            columns={2}
            gap={8}
            padding={{
              top: 8,
              side: 12,
              bottom: `calc(${frame?.onRecommend ? 72 : 16}px + var(--safe-bottom))`,
            }}
            insert={adverts ? { after: BEFORE_ADVERTS, view: adverts } : undefined}
            empty={adverts || undefined}
            failed="加载失败"
            retryText="重试"
            end={null}
            onScroll={(offset) => speed.scrolledTo(offset)}
          >
            {(card, place) => <Person card={card} atOnce={place < FIRST} />}
          </PagedListView>
        </AutoplayArea>
      </ScrollSpeedContext>
      {frame?.onRecommend && <JoinBar {...frame} />}
    </TitledPage>
  )
}

const Person = memo(function Person({ card, atOnce }: { card: HomeUserCard; atOnce: boolean }) {
  const { playing, box } = useAutoplay(card.userId)
  return (
    <div ref={box}>
      <VideoDatingCard card={card} isPlaying={playing} atOnce={atOnce} />
    </div>
  )
})

const Adverts = ({ items }: { items: readonly AdItem[] }) => (
  <div className={css.adverts}>
    <BannerCarouselView
      items={items}
      picture={({ resUrl }) => resUrl}
      name={({ adTitle }) => adTitle || '活动'}
      onTap={({ touchType, touchValue, adTitle }) => handleTouchAction(touchType, touchValue, adTitle)}
      height="calc((100cqw - 20px) * 120 / 355)"
      radius={6}
    />
  </div>
)

/** A bar that leads to publishing a film of one's own. Users who haven't proved name and face are led to that first. */
function JoinBar({ onRecommendText, headRealPeople, realName }: RecommendStripFrame) {
  const { signal } = usePage()
  const [join] = useGuarded(async () => {
    if (headRealPeople && realName) return void openPublishVideo()
    const agrees = await showConfirmDialog('完成真人认证和实名认证才可申请该权限，是否前往认证？', {
      title: '提示',
      confirmText: '前往认证',
      signal,
    })
    if (agrees) void openAuthCenter()
  })
  return (
    <div className={css.bar}>
      <button type="button" className={css.join} onClick={() => void join()}>
        <Asset name="assets/images/common/icon_go_to_video.png" width={24} height={24} />
        {onRecommendText}
      </button>
    </div>
  )
}
