import { userIdProvider } from '~/core/session'
import { openImagePreview } from '~/media/public'
import { VideoView } from '~/media/video/VideoView'
import { frameSize } from '~/ui/frameSize'
import { useHasPictures } from '~/ui/lists/ScrollSpeed'
import { Asset } from '~/ui/pictures/Asset'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { useWatch } from '~/ui/useWatch'
import { useAutoplay } from '../autoplay/AutoplayArea'
import type { Post } from '../models/Post'
import { columnsFor, mediaSize, SHOWN } from './mediaSize'
import { openPostVideo } from './openPost'
import css from './PostMedia.module.css'
import { postLook } from './postLook'

export const hasMedia = ({ picList, videoUrl }: Post): boolean => picList.length > 0 || videoUrl !== ''

/** The width that the words of a post lose to the margins, apart from the author's portrait. */
const SIDES = 2 * 14 + 12

function useMediaSize(post: Post, room?: number) {
  const screen = useWatch(frameSize, (frame) => frame.width)
  return mediaSize(post, { screen, column: screen - SIDES - postLook().avatar, room })
}

/** The film of a post in a list; its pictures if there is no film. */
export function PostMedia({ post, atOnce }: { post: Post; atOnce: boolean }) {
  const size = useMediaSize(post)
  const hasPictures = useHasPictures(!atOnce)
  return (
    <div className={css.media} style={size}>
      {hasPictures && (post.videoUrl ? <ListedFilm post={post} /> : <Pictures post={post} />)}
    </div>
  )
}

function ListedFilm({ post }: { post: Post }) {
  const { playing, box } = useAutoplay(post.postId)
  return <Film post={post} playing={playing} ref={box} slotKey={`trend_${post.postId}`} />
}

/** The film or pictures of a post on its own page. */
export function PostMediaAlone({ post, room }: { post: Post; room: number }) {
  return (
    <div className={css.media} style={useMediaSize(post, room)}>
      {post.videoUrl ? (
        <Film post={post} playing slotKey={`detail_${post.postId}`} />
      ) : (
        <Pictures post={post} />
      )}
    </div>
  )
}

interface FilmProps {
  post: Post
  playing: boolean
  slotKey: string
  ref?: React.Ref<HTMLButtonElement>
}

/** A film; a tap opens it on the whole screen. */
function Film({ post, playing, slotKey, ref }: FilmProps) {
  return (
    <button
      ref={ref}
      type="button"
      className={css.picture}
      aria-label="播放视频"
      onClick={() => void openPostVideo(post)}
    >
      <VideoView
        slotKey={slotKey}
        url={post.videoUrl}
        coverUrl={post.videoCover}
        active={playing}
        showPlayIcon
      />
    </button>
  )
}

function Pictures({ post: { picList, userId } }: { post: Post }) {
  const isSingle = picList.length === 1
  const open = (initialIndex: number) =>
    openImagePreview(
      picList.map(({ pic }) => pic),
      { initialIndex, reportUserId: userId === userIdProvider.state ? 0 : userId },
    )
  const pictures = picList.slice(0, SHOWN).map((picture, index) => (
    <button
      type="button"
      key={index}
      className={css.picture}
      aria-label={isSingle ? '查看图片' : `第${index + 1}张图片`}
      onClick={() => void open(index)}
    >
      <NetworkImageView url={picture.pic} height="100%" />
      {picture.headRealPeople && <RealPictureMark width={isSingle ? 40 : 30} />}
      {index === SHOWN - 1 && picList.length > SHOWN && (
        <span className={css.more}>+{picList.length - SHOWN}</span>
      )}
    </button>
  ))
  if (isSingle) return pictures[0]
  return (
    <div className={css.grid} data-columns={columnsFor(picList.length)}>
      {pictures}
    </div>
  )
}

/** The badge of pictures that show their author, as the service has checked. */
const RealPictureMark = ({ width }: { width: number }) => (
  <Asset
    name={postLook().realPicture}
    width={width}
    label="真人照片"
    className={css.mark}
    fallback={<span className={`${css.mark} ${css.markText}`}>认证</span>}
  />
)
