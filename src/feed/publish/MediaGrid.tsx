import { type ReactNode, useState } from 'react'
import { openImagePreview } from '~/media/public'
import { useFocusAmongTiles } from '~/ui/lists/useFocusAmongTiles'
import { useRemoval } from '~/ui/lists/useRemoval'
import { LoadingSpinner } from '~/ui/motion/LoadingSpinner'
import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import { localPicture } from '~/ui/pictures/localPicture'
import css from './MediaGrid.module.css'
import { type Film, MAX_PICTURES, type PublishImageItem } from './PublishForm'

interface Props {
  images: readonly PublishImageItem[]
  film: Film | null
  /** Whether chosen pictures are still being prepared. */
  preparing: boolean
  onAdd: () => void
  onRemove: (image: PublishImageItem) => void
  onRemoveFilm: () => void
}

/** The pictures or the film of a new post, and a tile that adds some. */
export function MediaGrid({ images, film, preparing, onAdd, onRemove, onRemoveFilm }: Props) {
  const focusAmongTiles = useFocusAmongTiles()
  const remove = useRemoval(onRemove)
  if (film) {
    return (
      <div className={css.grid} {...focusAmongTiles}>
        <Tile key={film.cover} picture={film.cover} onRemove={onRemoveFilm} removeLabel="删除视频">
          <span className={css.play}>
            <Icon name="play" size={30} color="var(--white)" />
          </span>
        </Tile>
      </div>
    )
  }
  const preview = (index: number) => () =>
    void openImagePreview(
      images.map(({ path }) => path),
      { initialIndex: index },
    )
  return (
    <div className={css.grid} {...focusAmongTiles}>
      {images.map((image, index) => (
        <Tile
          key={image.path}
          picture={image.path}
          onTap={preview(index)}
          tapLabel={image.flagged ? `查看图片${index + 1}，涉嫌违规` : `查看图片${index + 1}`}
          onRemove={() => void remove(image)}
          removeLabel={`删除图片${index + 1}`}
        >
          {image.flagged && (
            <span className={css.flagged}>
              <Icon name="warning" size={24} />
              涉嫌违规
            </span>
          )}
        </Tile>
      ))}
      {images.length < MAX_PICTURES && (
        <button
          type="button"
          className={css.add}
          aria-label="添加图片或视频"
          aria-disabled={preparing}
          onClick={onAdd}
        >
          <Asset name="assets/images/dynamic_publish/icon_upload_image_01.png" />
          {preparing && <LoadingSpinner />}
        </button>
      )}
    </div>
  )
}

interface TileProps {
  /** The local path of the picture; empty for a film that has lost its cover. */
  picture: string
  onTap?: () => void
  tapLabel?: string
  onRemove: () => void
  removeLabel: string
  /** Drawn over the picture. */
  children: ReactNode
}

function Tile({ picture, onTap, tapLabel, onRemove, removeLabel, children }: TileProps) {
  // The page that has published its post still stands there when the files are gone.
  const [address] = useState(() => localPicture(picture))
  return (
    <div className={css.tile}>
      {address && <img src={address} alt="" draggable={false} />}
      {children}
      {onTap && <button type="button" className={css.look} aria-label={tapLabel} onClick={onTap} />}
      <button type="button" className={css.remove} aria-label={removeLabel} onClick={onRemove}>
        <Asset name="assets/images/dynamic_publish/icon_delete_01.png" width={20} height={20} />
      </button>
    </div>
  )
}
