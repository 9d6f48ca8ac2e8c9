import { type ReactNode, type Ref, useContext, useEffect, useImperativeHandle, useRef, useState } from 'react'
import { usePage } from '~/navigation/usePage'
import { platform } from '~/platform/current'
import { type PagedListHandle, PagedListView } from '~/ui/lists/PagedListView'
import { ScrollSpeedContext } from '~/ui/lists/ScrollSpeed'
import { LoadingIndicatorView } from '~/ui/motion/LoadingIndicatorView'
import { Asset } from '~/ui/pictures/Asset'
import { useWatch } from '~/ui/useWatch'
import { GridCard } from '../cards/GridCard'
import { RowCard } from '../cards/RowCard'
import { homeLayoutTypeProvider, showsGrid } from '../homeLayout'
import type { HomeListNotifier, HomeListType } from '../lists/HomeListNotifier'
import type { HomeUserCard } from '../lists/HomeUserCard'
import { homeLists, nearbyListProvider } from '../lists/homeLists'
import { nearbyLocationStatusProvider } from '../lists/NearbyListNotifier'
import { NearbyLocationGate } from '../location/NearbyLocationGate'
import { HomeChatGuideBubble } from './HomeChatGuideBubble'
import css from './HomeListPane.module.css'
import type { HomeLook } from './HomeLook'
import { LocationBanner } from './LocationBanner'

interface Props {
  type: HomeListType
  /** What the list says when it is empty. */
  nobody: string
  look: HomeLook
  onScroll: (offset: number) => void
  ref?: Ref<PagedListHandle>
}

/** A list of people in rows or in a grid. Each arrangement keeps its place while the other is shown. */
export function HomeListPane({ type, nobody, look, onScroll, ref }: Props) {
  const list: () => HomeListNotifier = homeLists[type]
  const vertical = useWatch(list, (state) => state.data?.vertical ?? null)
  const isGrid = showsGrid(useWatch(homeLayoutTypeProvider), vertical)
  const banner = useLocationBanner(type, look.locationOff)

  const [seen, setSeen] = useState<readonly boolean[]>([isGrid])
  if (!seen.includes(isGrid)) setSeen([...seen, isGrid])
  const views = useRef(new Map<boolean, PagedListHandle | null>())
  const offsets = useRef(new Map<boolean, number>())
  const speed = useContext(ScrollSpeedContext)
  useImperativeHandle(ref, () => ({
    scrollToTop: () => views.current.get(isGrid)?.scrollToTop(),
    scrollTo: (offset) => views.current.get(isGrid)?.scrollTo(offset) ?? 0,
  }))
  // biome-ignore lint/correctness/useExhaustiveDependencies: tells the place of the arrangement now shown
  useEffect(() => onScroll(offsets.current.get(isGrid) ?? 0), [isGrid])

  const view = (grid: boolean) => ({
    ref: (handle: PagedListHandle | null) => void views.current.set(grid, handle),
    list,
    onScroll(offset: number) {
      speed.scrolled(offset - (offsets.current.get(grid) ?? 0))
      offsets.current.set(grid, offset)
      if (grid === isGrid) onScroll(offset)
    },
    header: (
      <>
        <div className={css.underHeader} />
        {banner}
        {look.hasChatGuide && type === 'nearby' && !grid && <HomeChatGuideBubble />}
      </>
    ),
    firstLoad: (
      <div className={css.loading}>
        <LoadingIndicatorView />
      </div>
    ),
    empty: (
      <div className={css.empty}>
        <Asset {...look.nobody} />
        <p>{nobody}</p>
      </div>
    ),
  })

  return (
    <div className={css.pane}>
      {seen.map((grid) => (
        <div
          key={String(grid)}
          className={`${css.view} ${grid === isGrid ? '' : css.hidden}`}
          inert={grid !== isGrid}
        >
          {grid ? (
            <PagedListView<HomeUserCard>
              {...view(true)}
              columns={3}
              gap={8}
              padding={{ top: 8, side: 8, bottom: 'var(--home-end)' }}
            >
              {(card) => <GridCard card={card} />}
            </PagedListView>
          ) : (
            <PagedListView<HomeUserCard> {...view(false)} padding={{ top: 8, bottom: 'var(--home-end)' }}>
              {(card) => <RowCard card={card} type={type} />}
            </PagedListView>
          )}
        </div>
      ))}
    </div>
  )
}

/**
 * Loads the nearby list with the phone's position. Gives the banner that asks for the position; null when none is
 * needed.
 */
function useLocationBanner(type: HomeListType, sign: HomeLook['locationOff']): ReactNode {
  const needed = type === 'nearby'
  const { signal } = usePage()
  const status = useWatch(nearbyLocationStatusProvider)
  const [gate] = useState(() => new NearbyLocationGate(signal))
  useEffect(() => {
    if (!needed) return
    // The list outlives the page, so it may be loaded already.
    if (nearbyListProvider().state.action === null) void gate.onNearbyFirstShown()
    return platform.lifecycle.subscribe((state) => {
      if (state === 'resumed') void gate.recheckAfterSettings()
    })
  }, [needed, gate])
  if (!needed || status === 'normal') return null
  return <LocationBanner sign={sign} onOpen={() => gate.onLocationBannerTap()} />
}
