import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import { NavBar } from '../controls/NavBar'
import { wantsLessMotion } from '../motion/wantsLessMotion'
import css from './ImagePreviewPage.module.css'
import { pictureSource } from './localPicture'
import { NetworkImageView } from './NetworkImageView'
import { ImageFailedPlaceholder, ImageLoadingPlaceholder } from './placeholders'

interface Props {
  /** The pictures: addresses, paths of the service or local paths. */
  images: readonly string[]
  initialIndex?: number
  /** The id of the pictures' owner when they may be reported; otherwise 0. */
  reportUserId?: number
  onClose: () => void
  onReport: (userId: number) => void
}

/** Shows pictures on the whole screen, one at a time. A tap closes the view. */
export function ImagePreviewPage({ images, initialIndex = 0, reportUserId = 0, onClose, onReport }: Props) {
  const pager = useRef<HTMLDivElement>(null)
  const start = useRef(Math.min(Math.max(initialIndex, 0), Math.max(images.length - 1, 0)))
  const [index, setIndex] = useState(start.current)

  useLayoutEffect(() => {
    if (pager.current) pager.current.scrollLeft = start.current * pager.current.clientWidth
  }, [])

  useEffect(() => {
    const turn = (event: KeyboardEvent) => {
      const step = { ArrowLeft: -1, ArrowRight: 1 }[event.key] ?? 0
      if (step)
        pager.current?.scrollBy({
          left: step * pager.current.clientWidth,
          behavior: wantsLessMotion() ? 'instant' : 'smooth',
        })
    }
    window.addEventListener('keydown', turn)
    return () => window.removeEventListener('keydown', turn)
  }, [])

  return (
    <div className={css.page}>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: the back button does the same for keys */}
      {/* biome-ignore lint/a11y/useKeyWithClickEvents: see above */}
      <div
        ref={pager}
        className={css.pager}
        onClick={onClose}
        onScroll={({ currentTarget: { scrollLeft, clientWidth } }) =>
          setIndex(Math.round(scrollLeft / clientWidth))
        }
      >
        {images.map((image, place) => (
          <div key={place} className={css.picture}>
            {/* The neighbours of the picture in sight are loaded early, all others later. */}
            {Math.abs(place - index) <= 1 && (
              <NetworkImageView
                url={pictureSource(image)}
                height="100%"
                fit="contain"
                eager
                label={`${place + 1}/${images.length}`}
                placeholder={<ImageLoadingPlaceholder />}
                errorView={<ImageFailedPlaceholder />}
              />
            )}
          </div>
        ))}
      </div>
      <div className={css.bar}>
        <NavBar
          clear
          light
          onBack={onClose}
          name={`图片 ${index + 1}/${images.length}`}
          title={images.length > 0 && `${index + 1}/${images.length}`}
          actions={
            reportUserId > 0 && (
              <button type="button" className={css.report} onClick={() => onReport(reportUserId)}>
                举报
              </button>
            )
          }
        />
      </div>
    </div>
  )
}
