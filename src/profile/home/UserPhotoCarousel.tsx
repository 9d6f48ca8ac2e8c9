import { useState } from 'react'
import { openImagePreview } from '~/media/public'
import { push } from '~/navigation/navigation'
import { useActive } from '~/navigation/usePage'
import { Carousel } from '~/ui/motion/Carousel'
import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import css from './UserPhotoCarousel.module.css'

interface Props {
  photos: readonly string[]
  videoUrl: string
  videoCover: string
  /** Whose pictures they are, when they may be reported; 0 for the own ones. */
  viewedUserId: number
}

/** The pictures at the top of a home page, the film first. */
export function UserPhotoCarousel({ photos, videoUrl, videoCover, viewedUserId }: Props) {
  const active = useActive()
  const [shown, setShown] = useState(0)
  const slides = photos.map((photo, index) => (
    <button
      type="button"
      key={`${index} ${photo}`}
      className={css.slide}
      aria-label={`照片${index + 1}`}
      onClick={() => void openImagePreview(photos, { initialIndex: index, reportUserId: viewedUserId })}
    >
      <NetworkImageView url={photo} height="100%" eager={index === 0} />
    </button>
  ))
  if (videoUrl.trim() !== '') {
    slides.unshift(
      <button
        type="button"
        key="video"
        className={css.slide}
        aria-label="播放视频"
        onClick={() => void push('/video-preview', { videoUrl, coverUrl: videoCover })}
      >
        <NetworkImageView url={videoCover} height="100%" eager errorView={<span className={css.film} />} />
        <Asset
          name="assets/images/common/icon_video_play.png"
          width={56}
          height={56}
          className={css.play}
          fallback={<Icon name="play" size={56} color="var(--white)" className={css.play} />}
        />
      </button>,
    )
  }
  if (slides.length === 0) return null
  return (
    <>
      <Carousel slides={slides} turning={active} onShow={setShown} className={css.carousel} />
      {slides.length > 1 && (
        <span className={css.place}>
          {shown + 1}/{slides.length}
        </span>
      )}
    </>
  )
}
