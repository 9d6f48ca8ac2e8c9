import type { AsyncNotifier } from '~/core/AsyncNotifier'
import { SvgaView } from '~/ui/motion/svga/SvgaView'
import { useWatch } from '~/ui/useWatch'
import type { DynamicPoster } from '../poster/dynamicPoster'
import { PosterView } from '../poster/PosterView'
import css from './DynamicPosterView.module.css'
import { ShareLoadingView, ShareMessageView } from './ShareSheetFrame'

interface Props {
  poster: AsyncNotifier<DynamicPoster | null>
  label: string
}

/** A picture, or an animation that is played once and stays on its last frame. */
export function DynamicPosterView({ poster, label }: Props) {
  const { phase, data } = useWatch(poster)
  if (phase === 'error') {
    return (
      <ShareMessageView button="重试" onButton={() => poster.refresh()}>
        动态海报加载失败
      </ShareMessageView>
    )
  }
  if (phase !== 'data') return <ShareLoadingView />
  if (!data) return <ShareMessageView>动态海报资源为空</ShareMessageView>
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
