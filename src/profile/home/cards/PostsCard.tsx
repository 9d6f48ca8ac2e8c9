import { openMyDynamic } from '~/feed/public'
import { Icon } from '~/ui/pictures/Icon'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import type { PersonalInfo } from '../PersonalInfo'
import { userHomeLook } from '../userHomeLook'
import { Card } from './Card'
import css from './PostsCard.module.css'

const SHOWN = 8

/** The pictures of the latest posts. Where they don't all fit, the last tile says that there are more. */
export function PostsCard({ detail }: { detail: PersonalInfo }) {
  const { userId, nickname, isSelf, latestPostPic: pictures, postNum } = detail
  if (pictures.length === 0) return null
  const { title, size, tooMany } = userHomeLook().posts
  const more = (
    <button type="button" className={css.all}>
      查看全部
      <Icon name="forward" size={14} />
    </button>
  )
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the whole card is for fingers; keys have its button
    // biome-ignore lint/a11y/useKeyWithClickEvents: see above
    <div className={css.posts} onClick={() => void openMyDynamic({ userId, nickname, isSelf })}>
      <Card title={`${title}(${postNum < 1 ? pictures.length : postNum})`} more={more}>
        {/* biome-ignore lint/a11y/noNoninteractiveTabindex: keys scroll it */}
        <div className={css.row} tabIndex={0}>
          {pictures.slice(0, SHOWN).map((url, index) => (
            <NetworkImageView key={index} url={url} width={size} height={size} radius={14} />
          ))}
          {pictures.length >= tooMany && (
            <span className={css.more} style={{ width: size, height: size }}>
              查看更多
            </span>
          )}
        </div>
      </Card>
    </div>
  )
}
