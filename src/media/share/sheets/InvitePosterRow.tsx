import useEmblaCarousel from 'embla-carousel-react'
import { useEffect, useState } from 'react'
import type { AsyncNotifier } from '~/core/AsyncNotifier'
import { useSlidesInReach } from '~/ui/motion/useSlidesInReach'
import { Asset } from '~/ui/pictures/Asset'
import { useWatch } from '~/ui/useWatch'
import { shapeOf } from '../poster/invitePoster'
import type { Poster } from '../poster/Poster'
import { PosterView } from '../poster/PosterView'
import type { SharePoster } from '../shareApi'
import css from './InvitePosterRow.module.css'
import { ShareLoadingView, ShareMessageView } from './ShareSheetFrame'

/** A poster in the row. Each loads its picture separately. */
export interface InvitePoster {
  readonly info: SharePoster
  readonly picture: AsyncNotifier<Poster>
}

interface Props {
  posters: readonly InvitePoster[]
  onFront: (index: number) => void
}

/** Posters side by side. The front one is larger; a tap on another poster brings it to the front. */
export function InvitePosterRow({ posters, onFront }: Props) {
  const many = posters.length > 1
  const [area, row] = useEmblaCarousel({ watchDrag: many, containScroll: false, duration: 22 })
  const [front, setFront] = useState(0)
  const [, reachListeners] = useSlidesInReach(row)

  useEffect(() => {
    if (!row) return
    const select = () => {
      setFront(row.selectedScrollSnap())
      onFront(row.selectedScrollSnap())
    }
    row.on('select', select)
    return () => void row.off('select', select)
  }, [row, onFront])

  return (
    <div ref={area} className={css.area} {...reachListeners}>
      <div className={css.row}>
        {posters.map((poster, index) => (
          <div key={index} className={css.slide} data-front={index === front}>
            <div className={css.poster} style={{ aspectRatio: shapeOf(poster.info) }}>
              <Picture {...poster} name={`第${index + 1}张海报`} />
              {many && (
                <button
                  type="button"
                  className={css.choose}
                  aria-label={`选择第${index + 1}张海报`}
                  aria-pressed={index === front}
                  onClick={() => row?.scrollTo(index)}
                >
                  <Asset
                    name={`assets/images/web_share/common/icon_share_${index === front ? 'select' : 'un_select'}.png`}
                    width={27}
                    height={27}
                  />
                </button>
              )}
            </div>
          </div>
        ))}
      </div>
    </div>
  )
}

function Picture({ picture, name }: InvitePoster & { name: string }) {
  const { phase, data } = useWatch(picture)
  if (data) return <PosterView poster={data} label={name} className={css.picture} />
  if (phase !== 'error') return <ShareLoadingView />
  return (
    <ShareMessageView button="重试" onButton={() => picture.refresh()}>
      海报图片加载失败
    </ShareMessageView>
  )
}
