import { isForeground } from '~/core/appState'
import { Notifier } from '~/core/Notifier'
import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import { NO_VIDEO, type VideoPlayer, type VideoState } from '~/platform/video'
import { filmAddress } from './filmAddress'

/** A place where a film can play in the shared player. Two pages may show the same film with the same key. */
export interface SlotOwner {
  /** The signal of the page that holds the place. */
  readonly page: AbortSignal
  /** Names the place within its page, such as "trend_7". */
  readonly key: string
}

export interface PlayerSlotState {
  readonly player: VideoPlayer | null
  /** The place that shows the player's picture. */
  readonly owner: SlotOwner | null
  readonly video: VideoState
}

const EMPTY: PlayerSlotState = { player: null, owner: null, video: NO_VIDEO }
/** How long the player is kept for the next film, in ms. */
const IDLE_MS = 2000
/** The pause before the first new try after a failure, in ms. Each further pause is longer by the same time. */
const RETRY_MS = 2000

/**
 * The player that all lists share. It plays the film of one place at a time, silently and in a loop. The last place to
 * ask gets the player; if an earlier one gives it back later, nothing changes.
 */
export class PlayerSlot extends Notifier<PlayerSlotState> {
  #url = ''
  #wanted = false
  #retryMs = RETRY_MS
  #timer: ReturnType<typeof setTimeout> | undefined
  #stopWatching: (() => void) | undefined

  constructor() {
    super(EMPTY)
  }

  get hasPlayer(): boolean {
    return this.state.player !== null
  }

  /** Whether the player belongs to a film of this page. */
  isOn(page: AbortSignal): boolean {
    return this.state.owner?.page === page
  }

  /** Plays a film for the owner. If the player still has the film, goes on where it was. */
  activate(owner: SlotOwner, url: string): void {
    clearTimeout(this.#timer)
    this.#wanted = true
    const player = this.state.player ?? this.#create()
    const isNew = url !== this.#url || player.state.failed
    log(`activate slot=${owner.key} sourceChanged=${isNew}`)
    if (isNew) {
      this.#retryMs = RETRY_MS
      this.#load(player, url)
    }
    if (owner !== this.state.owner) this.patch({ owner })
    play(player)
  }

  /** Pauses the owner's film, which is out of sight. The player is freed after a while, unless the film comes back. */
  deactivate(owner: SlotOwner): void {
    if (owner !== this.state.owner) return
    log(`deactivate slot=${owner.key}`)
    clearTimeout(this.#timer)
    this.#wanted = false
    this.state.player?.pause()
    this.#timer = setTimeout(() => this.release(), IDLE_MS)
  }

  /** Pauses the owner's film, which stays in sight, or goes on with it. */
  rest(owner: SlotOwner, isResting: boolean): void {
    const { player } = this.state
    if (!player || !this.#wanted || owner !== this.state.owner) return
    if (isResting) player.pause()
    else play(player)
  }

  /** Frees the player, unless a film of another page has it by now. */
  releaseFrom(page: AbortSignal): void {
    if (this.isOn(page)) this.release()
  }

  /** Stops the film and frees the player, whoever has it. */
  release(): void {
    clearTimeout(this.#timer)
    this.#stopWatching?.()
    this.#stopWatching = undefined
    this.#wanted = false
    this.#url = ''
    const { player, owner } = this.state
    if (!player) return
    log(`releasePlayer slot=${owner?.key}`)
    this.publish(EMPTY)
    player.dispose()
  }

  #create(): VideoPlayer {
    const player = platform.video.createPlayer({ muted: true })
    player.subscribe((video, previous) => {
      this.patch({ video })
      if (video.drawn) this.#retryMs = RETRY_MS
      if (video.failed && !previous.failed) this.#retryLater(player)
    })
    this.#stopWatching = isForeground.subscribe((foreground) => foreground || this.release())
    this.patch({ player })
    return player
  }

  #load(player: VideoPlayer, url: string): void {
    this.#url = url
    player.load(filmAddress(url))
  }

  #retryLater(player: VideoPlayer): void {
    if (!this.#wanted) return
    log(`scheduleRetry slot=${this.state.owner?.key} delay=${this.#retryMs / 1000}s`)
    clearTimeout(this.#timer)
    this.#timer = setTimeout(() => {
      this.#load(player, this.#url)
      play(player)
    }, this.#retryMs)
    this.#retryMs += RETRY_MS
  }
}

/** Plays the film. If the browser wants a touch first, the cover stays in sight. */
const play = (player: VideoPlayer): void => void player.play().catch(() => {})

export const playerSlot = new PlayerSlot()
