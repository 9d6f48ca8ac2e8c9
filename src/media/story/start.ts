import { createElement } from 'react'
import { inCallProvider } from '~/core/appState'
import { moments } from '~/core/moments'
import { endSound } from '~/core/takeSound'
import { pageStack } from '~/navigation/navigation'
import { normalizeCdnUrl } from '~/net/cdn'
import { platform } from '~/platform/current'
import { type LayerHandle, openLayer } from '~/ui/layers'
import { audioPlayerProvider, effectiveDuration } from './AudioPlayerNotifier'
import { FloatingStoryPlayer } from './FloatingStoryPlayer'

const drawBubble = () => createElement(FloatingStoryPlayer)

/** Shows a small window for the current story over the pages, and its controls on the phone's locked screen. */
export function start({ signal }: { signal: AbortSignal }): void {
  const player = audioPlayerProvider()
  moments.activitiesEnd.add(() => player.stop(), { signal })

  let bubble: LayerHandle | null = null
  /** Shows the window while there is a current story whose page isn't shown, except during calls. */
  const showBubble = () => {
    const isOutOfSight = !pageStack.top?.path.startsWith('/story-player/')
    const isWanted = player.state.item !== null && isOutOfSight && !inCallProvider.state
    if (isWanted === (bubble !== null)) return
    bubble?.close()
    bubble = isWanted
      ? openLayer(drawBubble, { level: 'float', signal, onFailed: () => void player.stop() })
      : null
  }

  const isPlaying = () => player.state.playerState === 'playing'
  // A failure isn't told: a user who presses a key on a headset doesn't look at the screen.
  const toggle = () => void player.togglePlay().catch(() => {})
  const keys = {
    play: () => isPlaying() || toggle(),
    // While there is a story, its keys are the only ones, also when a voice message or a film is heard.
    pause: () => (isPlaying() ? toggle() : endSound()),
    seekBy: (ms: number) => player.seekBy(ms),
    seekTo: (ms: number) => player.seekTo(ms),
  }
  const showKeys = () => {
    const { item, position, playerState } = player.state
    const now = item && {
      title: item.audioTitle,
      artist: item.authorNickname,
      picture: normalizeCdnUrl(item.audioCoverUrl),
      playing: playerState === 'playing',
      position,
      duration: effectiveDuration(player.state),
    }
    platform.audio.showPlaying(now, keys)
  }

  player.subscribe(showKeys, { signal })
  for (const changing of [player, pageStack, inCallProvider]) changing.subscribe(showBubble, { signal })
}
