import { openImagePreview } from '~/media/public'
import { VideoView } from '~/media/video/VideoView'
import { frameSize } from '~/ui/frameSize'
import { Asset } from '~/ui/pictures/Asset'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { useWatch } from '~/ui/useWatch'
import { useAutoplay } from '../autoplay/AutoplayArea'
import type { Post, PostPicture } from '../models/Post'
import { singleMediaSize } from './mediaSize'
import { openPostVideo } from './openPost'
import css from './PostMedia.module.css'
import { postLook } from './postLook'

/** What a list leaves for a single picture beside and around it. */
const LIST_MARGIN = 175
const SHOWN = 4

interface Props {
  post: Post
  /** The widest that it may be; the width of the list without it. */
  room?: number
}

/** The film of a post, or else its pictures. */
export function PostMedia({ post, room }: Props) {
  const { picList } = post
  const [first] = picList
  if (post.videoUrl) return <PostFilm post={post} />
  if (!first) return null
  if (picList.length === 1) return <SinglePicture post={post} picture={first} room={room} />
  const columns = picList.length === 2 || picList.length === 4 ? 2 : 3
  return (
    <div className={css.grid} data-columns={columns} style={{ maxWidth: room }}>
      {picList.slice(0, SHOWN).map((picture, index) => (
        <button
          type="button"
          key={index}
          className={css.picture}
          aria-label={`第${index + 1}张图片`}
          onClick={() => openPictures(post, index)}
        >
          <NetworkImageView url={picture.pic} height="100%" />
          {picture.headRealPeople && <RealPictureMark width={30} />}
          {index === SHOWN - 1 && picList.length > SHOWN && (
            <span className={css.more}>+{picList.length - SHOWN}</span>
          )}
        </button>
      ))}
    </div>
  )
}

const openPictures = ({ picList, userId }: Post, initialIndex: number) =>
  void openImagePreview(
    picList.map(({ pic }) => pic),
    { initialIndex, reportUserId: userId },
  )

function useMediaSize(address: string, room?: number) {
  const width = useWatch(frameSize, (frame) => frame.width)
  return singleMediaSize(address, room ?? width - LIST_MARGIN)
}

function SinglePicture({ post, picture, room }: Props & { picture: PostPicture }) {
  const size = useMediaSize(picture.pic, room)
  return (
    <button
      type="button"
      className={css.picture}
      style={size}
      aria-label="查看图片"
      onClick={() => openPictures(post, 0)}
    >
      <NetworkImageView url={picture.pic} {...size} />
      {picture.headRealPeople && <RealPictureMark width={40} />}
    </button>
  )
}

function PostFilm({ post }: { post: Post }) {
  const { playing, box } = useAutoplay(post.postId)
  return <PostFilmView post={post} playing={playing} ref={box} slotKey={`trend_${post.postId}`} />
}

interface FilmProps extends Props {
  playing: boolean
  slotKey: string
  ref?: React.Ref<HTMLButtonElement>
}

/** A film in its box; a tap opens it on the whole screen. */
export function PostFilmView({ post, room, playing, slotKey, ref }: FilmProps) {
  const size = useMediaSize(post.videoCover, room)
  return (
    <button
      ref={ref}
      type="button"
      className={css.picture}
      style={size}
      aria-label="播放视频"
      onClick={() => void openPostVideo(post)}
    >
      <VideoView
        slotKey={slotKey}
        url={post.videoUrl}
        coverUrl={post.videoCover}
        active={playing}
        aspectRatio={size.width / size.height}
        showPlayIcon
      />
    </button>
  )
}

/** Says that the author is to be seen in the picture, as was checked. */
function RealPictureMark({ width }: { width: number }) {
  return (
    <Asset
      name={postLook().realPicture}
      width={width}
      label="真人照片"
      className={css.mark}
      fallback={<span className={`${css.mark} ${css.markText}`}>认证</span>}
    />
  )
}
