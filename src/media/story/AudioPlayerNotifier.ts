import { inCallProvider } from '~/core/appState'
import { Notifier, Value } from '~/core/Notifier'
import { takeSound } from '~/core/takeSound'
import { perUser } from '~/core/userScope'
import { normalizeCdnUrl } from '~/net/cdn'
import { log } from '~/platform/log'
import { type AudioPlayer, type AudioState, PlaybackBlockedError } from '~/platform/Platform'
import { createAudioPlayer } from '../voice/createAudioPlayer'
import { openPlayLog, type PlayLog } from './PlayLog'
import { StoryApi } from './StoryApi'
import { currentSubtitleLine, type StoryItem } from './StoryItem'
import { refreshLikedStories } from './storyLists'

export interface AudioPlayerState {
  /** The current story. It stays current while it is paused, and while something else is heard. */
  readonly item: StoryItem | null
  /** The position in ms. It changes once a second, and with each subtitle. */
  readonly position: number
  /** The length in ms that the player reports; 0 until the player knows it. */
  readonly duration: number
  readonly playerState: AudioState
  /** Whether a story was started but can't be heard yet. */
  readonly loading: boolean
}
const nothing: AudioPlayerState = {
  item: null,
  position: 0,
  duration: 0,
  playerState: 'stopped',
  loading: false,
}

const RECENT = 5
/** A story that the user left less than this before its end begins anew. */
const AT_END_MS = 1000

/** The stories that the user has heard in this run of the app, the latest first. The service has the whole history. */
export const recentStoriesProvider = perUser(() => new Value<readonly StoryItem[]>([]))

/** Gives the length of the current story in ms; 0 when it is unknown. */
export const effectiveDuration = ({ duration, item }: AudioPlayerState): number =>
  duration > 0 ? duration : Math.max(0, item?.audioDuration ?? 0) * 1000

/**
 * Plays stories, one at a time. The sound never waits for the service, which gets its reports separately, so that no
 * late answer can affect another story.
 */
export class AudioPlayerNotifier extends Notifier<AudioPlayerState> {
  #player: AudioPlayer | null = null
  /** Reports to the service how the current story is heard; null when there is nothing to report. */
  #playLog: PlayLog | null = null
  #liking = false
  /** Called when another sound begins. A call ends the story; after other sounds the user can go on with it. */
  readonly #silence = () => void this.stop({ resetState: inCallProvider.state })

  /** `signal` aborts at the end of the login session. */
  constructor(private readonly signal: AbortSignal) {
    super(nothing)
    signal.addEventListener('abort', () => this.#end(), { once: true })
  }

  /** Makes a story the current one and plays it. With `continuePlay` it begins where the user stopped. */
  async openAudio(item: StoryItem, continuePlay: boolean): Promise<void> {
    const current = this.state.item
    if (current && item.audioId > 0 && item.audioId === current.audioId) {
      this.patch({ item: { ...item, likeCount: current.likeCount, liked: current.liked } })
      return
    }
    if (!takeSound(this.#silence)) return
    log(
      `[StoryPlayback] openAudio audioId=${item.audioId}, title=${item.audioTitle}, url=${item.audioFileUrl}`,
    )
    if (current) void this.stop({ resetState: false })
    const duration = Math.max(0, item.audioDuration) * 1000
    // The service doesn't know what was heard without a line.
    const heard = recentStoriesProvider().state.find(({ audioId }) => audioId === item.audioId)
    const goesOn = continuePlay && !heard?.playEnd
    const left = goesOn ? Math.max(0, item.lastPlayDuration, heard?.lastPlayDuration ?? 0) : 0
    const position = duration > 0 && left >= duration - AT_END_MS ? 0 : left
    this.publish({ ...nothing, item, position, duration })
    await this.#start(position)
  }

  /** Pauses the story, goes on with it, or begins it anew at its end. Rejects when the story can't be played. */
  async togglePlay(): Promise<void> {
    const { item, playerState } = this.state
    if (!item?.audioFileUrl) return
    if (playerState === 'playing') {
      this.#player?.pause()
      return
    }
    if (!takeSound(this.#silence)) return
    const length = effectiveDuration(this.state)
    if (playerState === 'completed' || (length > 0 && this.state.position >= length)) {
      await this.#start(0)
    } else if (playerState === 'paused') {
      await this.#player?.resume()
    } else {
      await this.#start(this.state.position)
    }
  }

  /**
   * Ends the sound at once. Without `resetState` the story stays the current one. Resolves when the service has been
   * told; never rejects.
   */
  async stop({ resetState = true } = {}): Promise<void> {
    const playLog = this.#playLog
    this.#playLog = null
    this.#follow()
    const { position } = this.state
    this.saveCurrentProgress()
    if (resetState) this.publish(nothing)
    else this.patch({ playerState: 'stopped', loading: false })
    this.#player?.stop()
    await playLog?.stop(position)
  }

  seekTo(position: number): void {
    this.#player?.seek(position)
    const { playerState } = this.state
    // After its end, the story would begin anew with the next tap.
    this.patch({ position, playerState: playerState === 'completed' ? 'stopped' : playerState })
    this.#playLog?.reached(position)
  }

  /** Jumps forward by `ms`, or back for a negative number, but not beyond the story's start or end. */
  seekBy(ms: number): void {
    const length = effectiveDuration(this.state)
    if (length === 0) return
    this.#follow()
    this.seekTo(Math.min(Math.max(this.state.position + ms, 0), length))
  }

  saveCurrentProgress(): void {
    if (this.state.item) this.saveProgress(this.state.item)
  }

  /** Notes how far the user has come, in the story and in the list of recent stories. */
  saveProgress(item: StoryItem): void {
    const total = effectiveDuration(this.state)
    const heard = Math.min(Math.max(this.state.position, 0), total)
    const saved = {
      ...item,
      lastPlayDuration: Math.round(heard),
      remainingDuration: Math.floor((total - heard) / 1000),
      playEnd: this.state.playerState === 'completed',
    }
    const others = recentStoriesProvider().state.filter(({ audioId }) => audioId !== item.audioId)
    recentStoriesProvider().set([saved, ...others].slice(0, RECENT))
    this.patch({ item: saved })
  }

  /** Likes the current story, or takes the like back, and gives the new state. Null if a like is still being sent. */
  async toggleLike(): Promise<boolean | null> {
    const { item } = this.state
    if (!item || this.#liking) return null
    this.#liking = true
    try {
      const { liked } = await StoryApi.like({ audioId: item.audioId }, { signal: this.signal })
      this.signal.throwIfAborted()
      const current = this.state.item
      if (current?.audioId === item.audioId) {
        const likeCount = Math.max(0, current.likeCount + (liked ? 1 : -1))
        this.saveProgress({ ...current, liked, likeCount })
      }
      refreshLikedStories()
      return liked
    } finally {
      this.#liking = false
    }
  }

  async #start(from: number): Promise<void> {
    const { item } = this.state
    if (!item?.audioFileUrl) {
      log(`[StoryPlayback] 无法播放: audioFileUrl为空 audioId=${item?.audioId ?? 'null'}`)
      return
    }
    const url = normalizeCdnUrl(item.audioFileUrl)
    log(`[StoryPlayback] 开始播放 audioId=${item.audioId} url=${url}`)
    this.patch({ position: from, playerState: 'stopped', loading: true })
    this.#playLog ??= openPlayLog(item.audioId, from)
    const playLog = this.#playLog
    try {
      await this.#ready().play(url, { from })
      playLog.begin()
    } catch (error) {
      // Another story has begun since, or the user has stopped this one.
      if (this.#playLog !== playLog) return
      this.#playLog = null
      this.patch({ loading: false })
      // After a reload, browsers play only after a touch. The story stays there with its play button.
      if (error instanceof PlaybackBlockedError) return
      log.error('[StoryPlayback] _player.play() 抛出异常: ', error)
      throw error
    }
  }

  /** Gives the player. It is made only when it is first needed, since the phone shows its controls from then on. */
  #ready(): AudioPlayer {
    if (this.#player) return this.#player
    const player = createAudioPlayer('打开鸿蒙音频失败')
    player.onState((state) => this.#changed(state))
    player.onProgress(() => this.#follow())
    this.#player = player
    return player
  }

  /** Follows the player's state, which headset keys and a lost network change, too. */
  #changed(state: AudioState): void {
    if (!this.#playLog) return
    log(`[AudioPlayer-State] ${state}`)
    if (state === 'completed') {
      this.onPlaybackCompleted()
      return
    }
    if (state === 'paused') {
      this.#follow()
      this.#playLog.paused(this.state.position)
    }
    this.patch({ playerState: state, loading: false })
  }

  /** Called when the user has heard the story to its end. */
  onPlaybackCompleted(): void {
    const length = effectiveDuration(this.state)
    void this.#playLog?.end(length)
    this.#playLog = null
    this.patch({ position: length, playerState: 'completed' })
    this.saveCurrentProgress()
  }

  /** Takes the position and length from the player. */
  #follow(): void {
    const { item, playerState } = this.state
    const player = this.#player
    if (!item || !player || playerState !== 'playing') return
    const { position } = player
    this.#playLog?.reached(position)
    const duration = player.duration || this.state.duration
    const isSameSecond = Math.floor(position / 1000) === Math.floor(this.state.position / 1000)
    const isSameLine = currentSubtitleLine(item, position) === currentSubtitleLine(item, this.state.position)
    if (!isSameSecond || !isSameLine || duration !== this.state.duration) this.patch({ position, duration })
  }

  /** Stops at the end of the login session, so that nothing reaches the next user. */
  #end(): void {
    this.#playLog = null
    this.publish(nothing)
    this.#player?.dispose()
    this.#player = null
  }
}

export const audioPlayerProvider = perUser((signal) => new AudioPlayerNotifier(signal))
