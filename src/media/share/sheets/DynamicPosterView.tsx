import type { AsyncNotifier } from '~/core/AsyncNotifier'
import { SvgaView } from '~/ui/motion/svga/SvgaView'
import { useWatch } from '~/ui/useWatch'
import { type DynamicPoster, POSTER_EMPTY, POSTER_FAILED } from '../poster/dynamicPoster'
import { PosterView } from '../poster/PosterView'
import css from './DynamicPosterView.module.css'
import { ShareLoadingView, ShareMessageView } from './ShareSheetFrame'

interface Props {
  poster: AsyncNotifier<DynamicPoster | null>
  label: string
}

/** Shows a poster: a picture, or an animation that plays once and stops at its last frame. */
export function DynamicPosterView({ poster, label }: Props) {
  const { phase, data } = useWatch(poster)
  if (phase === 'error') {
    return (
      <ShareMessageView button="重试" onButton={() => poster.refresh()}>
        {POSTER_FAILED}
      </ShareMessageView>
    )
  }
  if (phase !== 'data') return <ShareLoadingView />
  if (!data) return <ShareMessageView>{POSTER_EMPTY}</ShareMessageView>
  return (
    <div className={css.area}>
      {data.movie ? (
        <SvgaView
          movie={data.movie}
          loops={1}
          scale={(2 * data.width) / data.movie.width}
          label={label}
          className={css.poster}
        />
      ) : (
        <PosterView poster={data} label={label} className={css.poster} />
      )}
    </div>
  )
}
