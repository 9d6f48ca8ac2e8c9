import { log } from '../../log'
import { randomId } from '../../randomId'
import type { RtcEvent } from '../../rtc'
import { CallLine } from './CallLine'
import type { ChannelFrame, PeerFrame } from './callFrames'
import { countFrames } from './countFrames'
import { type LocalTracks, PeerLink } from './PeerLink'
import type { Resident } from './resident/Resident'

/** The time after which a silent party counts as gone. Until then everything is tried to reach them again. */
const GONE_MS = 10_000
/** The time that a broken connection gets to heal by itself, as most do. */
const HEAL_MS = 2000
/**
 * The most connections in one call. A broken connection heals in its own link, so only an app that starts anew needs
 * another. A browser makes some hundreds until it is closed, and then none for anybody.
 */
const MOST_LINKS = 10

type Joined = Extract<ChannelFrame, { type: 'joined' }>

export interface ChannelListener {
  tell(event: RtcEvent): void
  /** Called with the other party's sound or picture; with null when they have gone. */
  receive(track: MediaStreamTrack | null): void
}

/**
 * One call: the line through the service, and the connection to the other party that is made with its help. The devices
 * must be open already: only then does the browser tell the addresses that the other party needs.
 */
export class RtcChannel {
  readonly #line: CallLine
  #peer: Joined | null = null
  #link: PeerLink | null = null
  #links = 0
  readonly #isTooMuch = countFrames()
  #resident: Promise<Resident> | null = null
  #isThere = false
  #gone: ReturnType<typeof setTimeout> | undefined
  #heal: ReturnType<typeof setTimeout> | undefined

  constructor(
    /** The address of the service, with the token of the call. */
    private readonly address: string,
    private readonly tracks: () => LocalTracks,
    private readonly listener: ChannelListener,
  ) {
    const session = randomId()
    this.#line = new CallLine(
      `${address.replace(/^http/, 'ws')}&session=${session}`,
      (frame) => this.#take(frame),
      () => this.#wait(),
    )
  }

  /** Leaves the channel and tells the other party. No event of this channel follows. */
  leave(): void {
    this.#drop()
    this.#line.close()
  }

  /** Sends the present tracks, after the microphone or the camera was changed or turned off. */
  tracksChanged(): void {
    const sent = this.#link?.replaceTracks()
    if (sent) this.#follow(sent.then(() => this.#tellCamera()))
  }

  #take(frame: ChannelFrame | PeerFrame): void {
    if (frame.type === 'joined') this.#meet(frame)
    else if (frame.type === 'left') this.#peer && this.#left(false)
    else if (frame.type !== 'pong') this.#takeFromPeer(frame)
  }

  #takeFromPeer(frame: PeerFrame): void {
    if (this.#isTooMuch(frame)) {
      this.#turnAway()
      return
    }
    if (frame.type === 'offer' && frame.link !== this.#link?.id) this.#connect(frame.link, false)
    if (frame.link !== this.#link?.id) return
    if (frame.type === 'camera') {
      this.listener.tell({ type: 'onRemoteVideoStateChanged', isOn: frame.on })
    } else {
      this.#follow(this.#link.take(frame))
    }
  }

  /** Connects to the other party, who has come or whose broken line is back. */
  #meet(peer: Joined): void {
    const isBack = peer.session === this.#peer?.session
    this.#peer = peer
    if (isBack && this.#link) {
      this.#link.searchWith(peer.servers)
      // The camera may have gone or come while the line was broken.
      this.#tellCamera()
      this.#reconnect()
      return
    }
    this.#drop()
    if (peer.resident) this.#resident = this.#invite(peer.resident)
    if (peer.offers) this.#connect(randomId(), true)
  }

  async #invite(resident: NonNullable<Joined['resident']>): Promise<Resident> {
    const { Resident } = await import('./resident/Resident')
    return Resident.enter(resident, this.address, (frame) => this.#takeFromPeer(frame))
  }

  #connect(id: string, makesOffers: boolean): void {
    if (++this.#links > MOST_LINKS) {
      this.#turnAway()
      return
    }
    this.#link?.close()
    const link = new PeerLink(id, makesOffers, this.tracks, {
      send: (frame) => this.#say(frame),
      received: (track) => this.listener.receive(track),
      changed: (state) => this.#changed(state),
      noAddress: () => this.listener.tell({ type: 'onNoNetwork' }),
    })
    link.searchWith(this.#peer?.servers)
    this.#link = link
    this.#wait()
    if (makesOffers) this.#follow(link.offer())
  }

  /** Ends the call with somebody whose app would keep this one busy for ever. */
  #turnAway(): void {
    this.#left(false)
    this.#line.close()
  }

  #say(frame: PeerFrame): void {
    if (this.#resident) this.#resident.then((resident) => resident.take(frame), log.error)
    else this.#line.send(frame)
  }

  #tellCamera(): void {
    if (this.#link) this.#say({ type: 'camera', link: this.#link.id, on: this.tracks().picture !== null })
  }

  #changed(state: RTCPeerConnectionState): void {
    if (state === 'connected') {
      clearTimeout(this.#gone)
      clearTimeout(this.#heal)
      this.#gone = undefined
      this.#tellCamera()
      if (this.#isThere) return
      this.#isThere = true
      this.listener.tell({ type: 'onUserJoined', uid: this.#peer?.userId ?? 0 })
    } else if (state === 'disconnected' || state === 'failed') {
      this.#line.check()
      this.#wait()
      clearTimeout(this.#heal)
      this.#heal = setTimeout(() => this.#reconnect(), state === 'failed' ? 0 : HEAL_MS)
    }
  }

  #reconnect(): void {
    const link = this.#link
    if (link?.makesOffers && (!link.isConnected || link.isUnanswered)) this.#follow(link.offer())
  }

  /** Logs the failure of a step, unless a hang-up has cut it short. */
  #follow(step: Promise<unknown>): void {
    step.catch((error: Error) => {
      if (error.name !== 'AbortError') log.error('The connection has made no progress', error)
    })
  }

  /** Waits for the other party to come back; after a while they count as gone. */
  #wait(): void {
    this.#gone ??= setTimeout(() => this.#left(true), GONE_MS)
  }

  /** Tells that the other party has gone. `dropped` means that their line is lost while the user's own still stands. */
  #left(dropped: boolean): void {
    const uid = this.#peer?.userId ?? 0
    this.#drop()
    this.#peer = null
    if (dropped && !this.#line.isOpen) this.listener.tell({ type: 'onConnectionLost' })
    else this.listener.tell({ type: 'onUserOffline', uid, dropped })
  }

  #drop(): void {
    clearTimeout(this.#gone)
    clearTimeout(this.#heal)
    this.#gone = undefined
    this.#isThere = false
    this.#link?.close()
    this.#link = null
    this.#resident?.then((resident) => resident.leave(), log.error)
    this.#resident = null
    this.listener.receive(null)
  }
}
