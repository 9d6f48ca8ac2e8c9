import { Icon } from '~/ui/pictures/Icon'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { Card } from './Card'
import css from './PostsCard.module.css'

interface Props {
  pictures: readonly string[]
  count: number
  onTap: () => void
}

const TILES = 9

/** The pictures of the latest posts; where they don't all fit, the last tile says that there are more. */
export function PostsCard({ pictures, count, onTap }: Props) {
  if (pictures.length === 0) return null
  const hasMore = pictures.length >= TILES
  const more = (
    <button type="button" className={css.all}>
      查看全部
      <Icon name="forward" size={14} />
    </button>
  )
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the whole card is for fingers; keys have its button
    // biome-ignore lint/a11y/useKeyWithClickEvents: see above
    <div className={css.posts} onClick={onTap}>
      <Card title={`动态(${count < 1 ? pictures.length : count})`} more={more}>
        {/* biome-ignore lint/a11y/noNoninteractiveTabindex: keys scroll it */}
        <div className={css.row} tabIndex={0}>
          {pictures.slice(0, hasMore ? TILES - 1 : TILES).map((url, index) => (
            <NetworkImageView key={index} url={url} width={90} height={90} radius={14} />
          ))}
          {hasMore && <span className={css.more}>查看更多</span>}
        </div>
      </Card>
    </div>
  )
}
