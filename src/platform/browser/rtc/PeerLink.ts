import { log } from '../../log'
import type { PeerFrame } from './callFrames'

/** The most kbit a second for the picture: enough for a sharp one; more would only fill the line. */
const MOST_KBIT = 1200
/**
 * The time after which the device has no address that others could reach. Addresses are found at once or never, and the
 * browser doesn't say which.
 */
const SEARCH_MS = 2000

export interface LocalTracks {
  readonly microphone: MediaStreamTrack | null
  readonly picture: MediaStreamTrack | null
}

interface LinkListener {
  send(frame: PeerFrame): void
  /** Called with the other party's sound or picture. */
  received(track: MediaStreamTrack): void
  changed(state: RTCPeerConnectionState): void
  /** Called when the device has no address that the other party could reach. */
  noAddress(): void
}

/**
 * One peer connection to the other party. The side that has made the first offer also makes the later ones, so offers
 * never cross each other.
 */
export class PeerLink {
  readonly #connection = new RTCPeerConnection()
  readonly #own = new MediaStream()
  #search: ReturnType<typeof setTimeout> | undefined

  constructor(
    readonly id: string,
    readonly makesOffers: boolean,
    private readonly tracks: () => LocalTracks,
    private readonly listener: LinkListener,
  ) {
    const connection = this.#connection
    connection.onicecandidate = ({ candidate }) => this.#found(candidate)
    connection.ontrack = ({ track }) => listener.received(track)
    connection.onconnectionstatechange = () => {
      if (this.isConnected) void this.#keepSize()
      listener.changed(connection.connectionState)
    }
  }

  get isConnected(): boolean {
    return this.#connection.connectionState === 'connected'
  }

  /** Whether the last offer may have been lost on the way. */
  get isUnanswered(): boolean {
    return this.#connection.signalingState === 'have-local-offer'
  }

  get #isClosed(): boolean {
    return this.#connection.signalingState === 'closed'
  }

  /**
   * Sets the servers that help to find the other party, from the next offer on. Their passwords may hold for a while
   * only.
   */
  searchWith(servers: readonly RTCIceServer[] = []): void {
    try {
      this.#connection.setConfiguration({ iceServers: [...servers] })
    } catch (error) {
      // A single wrong entry spoils the list. Without servers, phones in the same network still find each other.
      log.error('The browser refuses the STUN and TURN servers of the service', error)
    }
  }

  /** Makes an offer to the other party. This also finds a new way when the old connection is lost. */
  async offer(): Promise<void> {
    const connection = this.#connection
    const { microphone, picture } = this.tracks()
    if (connection.getTransceivers().length === 0) {
      connection.addTransceiver(microphone ?? 'audio', { streams: [this.#own] })
      connection.addTransceiver(picture ?? 'video', { streams: [this.#own] })
    } else {
      connection.restartIce()
    }
    await connection.setLocalDescription()
    this.#describe('offer')
  }

  /**
   * Takes a frame of the other party. Frames may come faster than they are processed: the browser keeps the order of
   * the calls.
   */
  async take(frame: PeerFrame): Promise<void> {
    const connection = this.#connection
    if (frame.type === 'address') {
      // The browser refuses an address of an earlier description, which is not needed any more.
      await connection.addIceCandidate(frame.address ?? undefined).catch(() => {})
    } else if (frame.type === 'offer') {
      await connection.setRemoteDescription({ type: 'offer', sdp: frame.sdp })
      await this.#join()
      if (this.#isClosed) return
      await connection.setLocalDescription()
      this.#describe('answer')
    } else if (frame.type === 'answer' && connection.signalingState === 'have-local-offer') {
      await connection.setRemoteDescription({ type: 'answer', sdp: frame.sdp })
    }
  }

  /** Sends the present microphone and picture in place of the old ones. */
  async replaceTracks(): Promise<void> {
    const { microphone, picture } = this.tracks()
    if (this.#isClosed) return
    const [sound, film] = this.#connection.getTransceivers()
    await Promise.all([sound?.sender.replaceTrack(microphone), film?.sender.replaceTrack(picture)])
  }

  /** Keeps the picture's size on a slow line, where it gets coarser instead. */
  async #keepSize(): Promise<void> {
    const sender = this.#connection.getTransceivers()[1]?.sender
    const parameters = sender?.getParameters()
    if (!parameters) return
    parameters.degradationPreference = 'maintain-resolution'
    for (const encoding of parameters.encodings) encoding.maxBitrate = MOST_KBIT * 1000
    await sender?.setParameters(parameters).catch(() => {})
  }

  close(): void {
    const connection = this.#connection
    clearTimeout(this.#search)
    connection.onicecandidate = connection.ontrack = connection.onconnectionstatechange = null
    connection.close()
  }

  /** Answers an offer with the user's own sound and picture, on the lines that it has opened. */
  async #join(): Promise<void> {
    for (const transceiver of this.#connection.getTransceivers()) {
      transceiver.direction = 'sendrecv'
      transceiver.sender.setStreams(this.#own)
    }
    await this.replaceTracks()
  }

  #describe(type: 'offer' | 'answer'): void {
    const sdp = this.#connection.localDescription?.sdp
    this.#search ??= setTimeout(() => this.listener.noAddress(), SEARCH_MS)
    if (sdp) this.listener.send({ type, link: this.id, sdp: beginSharp(sdp) })
  }

  #found(candidate: RTCIceCandidate | null): void {
    if (candidate) clearTimeout(this.#search)
    this.listener.send({ type: 'address', link: this.id, address: candidate?.toJSON() ?? null })
  }
}

/**
 * Lets the picture begin sharp: Chromium would take ten seconds to find out how much the line carries. Other browsers
 * ignore this word.
 */
const beginSharp = (sdp: string): string =>
  sdp.replace(
    /a=rtpmap:(\d+) VP8\/90000\r\n/g,
    (line, codec) => `${line}a=fmtp:${codec} x-google-start-bitrate=${MOST_KBIT}\r\n`,
  )
