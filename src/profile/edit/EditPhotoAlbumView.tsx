import { Icon } from '~/ui/pictures/Icon'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import type { ProfileAward, ProfilePhotoItem } from './EditableProfile'
import css from './EditPhotoAlbumView.module.css'
import { EditProfileLabelRow } from './EditProfileLabelRow'
import { ProfileAwardBadge } from './ProfileAwardBadge'

interface Props {
  award: ProfileAward | null | undefined
  photos: readonly ProfilePhotoItem[]
  /** The review's result for the film; null until that is known. */
  videoStatus: string | null
  onPhoto: (photo: ProfilePhotoItem) => void
  onVideo: () => void
}

/** The part of the editor for the pictures of the home page, and for the film at its top. */
export function EditPhotoAlbumView({ award, photos, videoStatus, onPhoto, onVideo }: Props) {
  const state = videoStatus === null ? '' : { Wait: '审核中', Pass: '已上传' }[videoStatus]
  return (
    <section className={css.card}>
      <header className={css.header}>
        <h2 className={css.title}>封面</h2>
        <ProfileAwardBadge award={award} />
        <span className={css.hint}>点击照片可更换或删除</span>
      </header>
      <div className={css.places}>
        {photos.map((photo, index) => (
          <button
            type="button"
            // Each place keeps its button, and with it the focus, when its picture changes.
            key={index}
            className={css.place}
            aria-label={photo.logId ? `第${index + 1}张照片` : '添加照片'}
            onClick={() => onPhoto(photo)}
          >
            {photo.coverPic ? (
              <NetworkImageView key={photo.logId} url={photo.coverPic} height="100%" />
            ) : (
              <Icon name="add" size={26} color="var(--color-icon)" />
            )}
          </button>
        ))}
      </div>
      <div className={css.video}>
        <EditProfileLabelRow title="视频封面" onTap={onVideo}>
          <span className={state ? css.known : css.missing}>{state ?? '未上传'}</span>
        </EditProfileLabelRow>
      </div>
    </section>
  )
}
