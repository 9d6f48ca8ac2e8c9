import { useContext } from 'react'
import { push } from '~/navigation/navigation'
import { ScrollSpeedContext } from '~/ui/lists/ScrollSpeed'
import { LottieView } from '~/ui/motion/LottieView'
import { useWatch } from '~/ui/useWatch'
import { homeInfoProvider } from '../info/HomeInfoNotifier'
import css from './overlays.module.css'

const entries = {
  matchmaker: { animation: 'assets/json/ani_home_matchmaker.json', path: '/matchmaker', label: '红娘牵线' },
  videoMatch: { animation: 'assets/json/ani_home_video_match.json', path: '/video-match', label: '视频匹配' },
}

/** A floating button that leads to the matchmaker, or else to a video match. */
export function MatchEntry() {
  const kind = useWatch(homeInfoProvider, ({ data }) =>
    data?.showMatchmaker ? 'matchmaker' : data?.showVideoMatch ? 'videoMatch' : null,
  )
  const isFast = useWatch(useContext(ScrollSpeedContext))
  if (!kind) return null
  const { animation, path, label } = entries[kind]
  return (
    <button
      type="button"
      className={css.match}
      data-floats="low"
      aria-label={label}
      onClick={() => void push(path)}
    >
      <LottieView name={animation} width={141} height={54} playing={!isFast} />
    </button>
  )
}
