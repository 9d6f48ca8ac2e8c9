import { useEffect } from 'react'
import { shell } from '~/core/shell'
import { Button } from '~/ui/controls/Button'
import { LoadingIndicatorView } from '~/ui/motion/LoadingIndicatorView'
import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { useWatch } from '~/ui/useWatch'
import { audioPlayerProvider } from './AudioPlayerNotifier'
import { StoryControls } from './StoryControls'
import { StoryInfo } from './StoryInfo'
import type { StoryItem } from './StoryItem'
import { StoryMoreMenu } from './StoryMoreMenu'
import css from './StoryPlayerPage.module.css'
import { useStoryLoad } from './useStoryLoad'

interface Props {
  audioId: number
  /** Whether the story begins where the user stopped, not at its start. */
  continuePlay: boolean
}

/** The page of a story. The story plays on when the user leaves the page. */
export default function StoryPlayerPage({ audioId, continuePlay }: Props) {
  const { loading, errorText, retry } = useStoryLoad(audioId, continuePlay)
  const item = useWatch(audioPlayerProvider, (state) => state.item)
  useEffect(() => () => audioPlayerProvider().saveCurrentProgress(), [])
  const shown = loading || errorText ? null : item
  return (
    <div className={css.page}>
      {shown && <Ground item={shown} />}
      <header className={css.bar}>
        <button type="button" className={css.key} aria-label="关闭" onClick={shell.goBack}>
          <Asset
            name="assets/images/theater/ic_listen_close.webp"
            width={28}
            height={28}
            fallback={<Icon name="down" size={28} />}
          />
        </button>
        <h1 className={css.title}>{shown && (shown.audioTitle || '音频播放')}</h1>
        {shown && <StoryMoreMenu authorId={shown.authorId} />}
      </header>
      {shown ? (
        <>
          <StoryInfo item={shown} />
          <StoryControls />
        </>
      ) : loading ? (
        <LoadingIndicatorView text="加载中.." color="var(--white)" />
      ) : errorText ? (
        <div className={css.status} role="alert">
          {errorText}
          <Button onClick={retry}>重试</Button>
        </div>
      ) : (
        // A call has ended the story, or the user has closed its small window over a page above this one.
        <div className={css.status}>
          播放已停止
          <Button onClick={retry}>继续收听</Button>
        </div>
      )}
    </div>
  )
}

/** The background: the story's cover, large and blurred. */
function Ground({ item }: { item: StoryItem }) {
  return (
    <div className={css.ground} aria-hidden="true">
      {item.audioCoverUrl && (
        <NetworkImageView
          url={item.audioCoverUrl}
          width="100%"
          height="100%"
          eager
          placeholder={<span />}
          errorView={null}
        />
      )}
    </div>
  )
}
