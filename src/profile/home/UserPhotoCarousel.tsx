import { useState } from 'react'
import { openImagePreview, openVideoPreview } from '~/media/public'
import { HeaderVideoView } from '~/media/video/HeaderVideoView'
import { Carousel } from '~/ui/motion/Carousel'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { type PersonalInfo, photosOf } from './PersonalInfo'
import css from './UserPhotoCarousel.module.css'

/** The pictures at the top of a home page, the film first. */
export function UserPhotoCarousel({ detail }: { detail: PersonalInfo }) {
  const { videoUrl, videoPic, headPic } = detail
  const photos = photosOf(detail)
  // Only other people's pictures can be reported.
  const reportUserId = detail.isSelf ? 0 : detail.userId
  const [shown, setShown] = useState(0)
  const slides = photos.map((photo, index) => (
    <button
      type="button"
      key={`${index} ${photo}`}
      className={css.slide}
      aria-label={`照片${index + 1}`}
      onClick={() => void openImagePreview(photos, { initialIndex: index, reportUserId })}
    >
      <NetworkImageView url={photo} height="100%" eager={index === 0} />
    </button>
  ))
  const hasFilm = videoUrl.trim() !== ''
  if (hasFilm) {
    slides.unshift(
      <button
        type="button"
        key="video"
        className={css.slide}
        aria-label="播放视频"
        onClick={() => void openVideoPreview(videoUrl, videoPic)}
      >
        <HeaderVideoView url={videoUrl} coverUrl={videoPic} firstUrl={headPic} active={shown === 0} />
      </button>,
    )
  }
  return (
    <div className={css.place}>
      {slides.length > 0 && (
        <Carousel
          slides={slides}
          // The carousel doesn't turn while it shows the film, which the user may watch to its end.
          turning={!(hasFilm && shown === 0)}
          onShow={setShown}
          className={css.carousel}
        />
      )}
      {slides.length > 1 && (
        <span className={css.counter}>
          {shown + 1}/{slides.length}
        </span>
      )}
    </div>
  )
}
