import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import type { PostGroupRef } from '../models/Post'
import css from './PublishButtons.module.css'
import { squareLook } from './squareLook'

interface Props {
  onTap: () => void
}

/** The button for a new post beside the square's tabs. */
export function PublishPillButton({ onTap }: Props) {
  const { publish } = squareLook()
  return (
    <button type="button" className={css.pill} onClick={onTap}>
      <Asset {...publish} height={publish.width} fit="contain" fallback={<Icon name="add" size={16} />} />
      发动态
    </button>
  )
}

/** The button for a new post over the lower end of the square's lists. */
export function PublishBarButton({ onTap }: Props) {
  return (
    <button type="button" className={css.bar} onClick={onTap}>
      <Asset name="assets/images/dynamic_publish/icon_push_dynamic.png" width={24} height={24} />
      发布动态
    </button>
  )
}

/** A floating button for a new post in a circle that the service names. */
export function OverflowGroupEntry({ group, onTap }: Props & { group: PostGroupRef }) {
  return (
    <button type="button" className={css.entry} aria-label={`发布到${group.groupName}`} onClick={onTap}>
      {group.overflowImgUrl ? (
        <NetworkImageView url={group.overflowImgUrl} height="100%" radius="50%" />
      ) : (
        <Icon name="people" size={28} />
      )}
    </button>
  )
}

/** The floating button for a new post in a circle, or over the user's own posts. Hidden while the user scrolls down. */
export function FloatingPublishButton({ hidden, onTap }: Props & { hidden: boolean }) {
  const { add } = squareLook()
  return (
    <button
      type="button"
      className={`${css.floating} ${add ? css.drawn : css.round}`}
      aria-label="发布动态"
      data-hidden={hidden}
      inert={hidden}
      onClick={onTap}
    >
      {add ? <Asset name={add} width="100%" height="100%" fit="contain" /> : <Icon name="add" size={30} />}
    </button>
  )
}
