import { type ComponentType, useCallback, useEffect, useState } from 'react'
import { currentEdition } from '~/core/editions'
import { usePageShown } from '~/navigation/usePage'
import { ApiError } from '~/net/ApiError'
import { openEditProfile } from '~/profile/public'
import { StatusView } from '~/ui/feedback/StatusView'
import { LottieView } from '~/ui/motion/LottieView'
import { useWatch } from '~/ui/useWatch'
import { type PersonalInfo, photosOf } from './PersonalInfo'
import { UserHomeAppBar } from './UserHomeAppBar'
import { UserHomeBottomBar } from './UserHomeBottomBar'
import css from './UserHomeFrame.module.css'
import { userHomePages } from './UserHomePageNotifier'
import { userHomeLook } from './userHomeLook'
import { useStrikeUpHint } from './useStrikeUpHint'
import { useUserHomeActions } from './useUserHomeActions'

interface Props {
  userId: number
  /** The part that scrolls between the two bars. */
  Content: ComponentType<{ detail: PersonalInfo }>
}

/** Loads a person's home page, and draws the page once its data is there. */
export function UserHomeFrame({ userId, Content }: Props) {
  const detail = useWatch(userHomePages, (pages) => pages.get(userId)?.detail)
  const error = useWatch(userHomePages, (pages) => pages.get(userId)?.error)
  const load = useCallback(() => userHomePages().load(userId), [userId])
  useEffect(() => void load(), [load])
  // Users change their own page on those above it: they write posts, record their voice, edit their profile.
  usePageShown(() => {
    if (detail?.isSelf) void load()
  })

  if (detail) return <Loaded detail={detail} Content={Content} />
  return (
    <div className={css.page} data-edition={currentEdition().code}>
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
  // A refusal by the service: another try wouldn't help.
  if (error instanceof ApiError) return <StatusView kind="empty" message={error.message} />
  return <StatusView kind="error" error={error} onButton={retry} />
}

function Loaded({ detail: known, Content }: Omit<Props, 'userId'> & { detail: PersonalInfo }) {
  const { bar, greetedEffect, tellsOfBlock } = userHomeLook()
  const detail = tellsOfBlock ? known : { ...known, targetBlack: false }
  const [filled, setFilled] = useState(0)
  const [hasJustGreeted, setHasJustGreeted] = useState(false)
  const [hint, cancelHint] = useStrikeUpHint(detail)
  const actions = useUserHomeActions(detail, () => {
    cancelHint()
    setHasJustGreeted(true)
  })
  return (
    <div className={css.page} data-edition={currentEdition().code}>
      <UserHomeAppBar
        nickname={detail.nickname}
        filled={filled}
        plain={photosOf(detail).length === 0}
        onMore={detail.isSelf ? undefined : actions.showMore}
      />
      <div
        className={css.scroller}
        data-scroller
        onScroll={({ currentTarget: { scrollTop, clientWidth } }) =>
          setFilled(Math.min(1, Math.max(0, bar.filled(scrollTop, clientWidth))))
        }
      >
        <Content detail={detail} />
      </div>
      <UserHomeBottomBar
        detail={detail}
        hint={hint}
        greeting={actions.greeting}
        onEditProfile={() => void openEditProfile()}
        onVideoCall={actions.videoCall}
        onChat={actions.chat}
        onStrikeUp={() => void actions.strikeUp()}
      />
      {hasJustGreeted && greetedEffect && (
        <LottieView
          name={greetedEffect}
          width="100%"
          height="100%"
          loop={false}
          onComplete={() => setHasJustGreeted(false)}
          className={css.effect}
        />
      )}
    </div>
  )
}
