import { tellFailure } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { Asset } from '~/ui/pictures/Asset'
import { AvatarView } from '~/ui/pictures/AvatarView'
import { Icon } from '~/ui/pictures/Icon'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { useGuarded } from '~/ui/useGuarded'
import { audioPlayerProvider } from './AudioPlayerNotifier'
import css from './StoryInfo.module.css'
import type { StoryItem } from './StoryItem'

/** The cover, title, description and author of a story. */
export function StoryInfo({ item }: { item: StoryItem }) {
  const sign = (
    <span className={css.sign}>
      <Icon name="speaker" size={72} />
    </span>
  )
  return (
    <div className={css.info}>
      <div className={css.cover}>
        <NetworkImageView
          url={item.audioCoverUrl}
          width="100%"
          height="100%"
          eager
          placeholder={sign}
          errorView={sign}
        />
        <LikeButton liked={item.liked} />
      </div>
      <div className={css.heading}>
        <h2 className={css.title}>{item.audioTitle || '未命名音频'}</h2>
        {item.tags.length > 0 && <span className={css.tags}>{item.tags.slice(0, 2).join(' ')}</span>}
      </div>
      <p className={css.intro}>{item.audioDesc || '暂无简介'}</p>
      <div className={css.author}>
        {!item.createByAI && item.authorHeadpic && <AvatarView url={item.authorHeadpic} size={24} />}
        <span className={css.name}>{item.authorNickname || '音频'}</span>
        {item.createByAI && <small>对内容版权质疑，点击右上角反馈</small>}
      </div>
    </div>
  )
}

function LikeButton({ liked }: { liked: boolean }) {
  const [like] = useGuarded(
    async () => {
      const now = await audioPlayerProvider().toggleLike()
      if (now !== null) showToast(now ? '已加入喜欢' : '已取消喜欢')
    },
    (error) => tellFailure(error, '操作失败，请稍后重试'),
  )
  return (
    <button type="button" className={css.like} aria-label={liked ? '取消喜欢' : '喜欢'} onClick={like}>
      <Asset
        key={String(liked)}
        name={`assets/images/theater/ic_listen_${liked ? 'praise' : 'no_praise'}.webp`}
        width={28}
        height={28}
        fallback={
          <Icon
            name={liked ? 'heartFilled' : 'heart'}
            size={28}
            color={liked ? 'var(--pink)' : 'var(--white)'}
          />
        }
      />
    </button>
  )
}
