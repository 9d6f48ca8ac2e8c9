import type { PeerFrame } from './callFrames'

/** Enough for a sharp picture; more would only fill the line. */
const MOST_KBIT = 1200
/** The addresses of the device are found at once, or there are none; the browser doesn't say so. */
const SEARCH_MS = 2000

export interface LocalTracks {
  readonly microphone: MediaStreamTrack | null
  readonly picture: MediaStreamTrack | null
}

interface LinkListener {
  send(frame: PeerFrame): void
  /** The other party's sound or picture. */
  received(track: MediaStreamTrack): void
  changed(state: RTCPeerConnectionState): void
  /** The device has none that the other party could reach. */
  noAddress(): void
}

/**
 * One peer connection to the other party. Whoever has made the first offer makes the later ones too, so offers never
 * cross each other.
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

  get #isClosed(): boolean {
    return this.#connection.signalingState === 'closed'
  }

  /** Begins with the next offer. What the servers ask for may hold for a while only. */
  searchWith(servers: readonly RTCIceServer[] = []): void {
    this.#connection.setConfiguration({ iceServers: [...servers] })
  }

  /** Also finds a new way to the other party when the old one is gone. */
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

  /** The browser works through its steps in the order of the calls, so frames may come faster than they are done. */
  async take(frame: PeerFrame): Promise<void> {
    const connection = this.#connection
    if (frame.type === 'address') {
      // An address that belongs to an earlier description is refused, and not needed.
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

  /** Sends what there is now in place of what was sent before. */
  async replaceTracks(): Promise<void> {
    const { microphone, picture } = this.tracks()
    if (this.#isClosed) return
    const [sound, film] = this.#connection.getTransceivers()
    await Promise.all([sound?.sender.replaceTrack(microphone), film?.sender.replaceTrack(picture)])
  }

  /** On a slow line the picture gets coarser instead of smaller. */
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

  /** Answers with the own sound and picture on the lines that the offer has opened. */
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

/** Chromium would take ten seconds to find out how much the line carries. Others don't know the word. */
const beginSharp = (sdp: string): string =>
  sdp.replace(
    /a=rtpmap:(\d+) VP8\/90000\r\n/g,
    (line, codec) => `${line}a=fmtp:${codec} x-google-start-bitrate=${MOST_KBIT}\r\n`,
  )
