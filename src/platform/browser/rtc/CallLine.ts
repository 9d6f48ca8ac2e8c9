import type { ChannelFrame, OwnFrame, PeerFrame } from './callFrames'

/** The codes with which the service closes the line when the call is over, or when the user has joined it elsewhere. */
const OVER = [4404, 4409]
const PAUSES = [200, 500, 1000, 2000]
const ANSWER_MS = 3000
/** The time after which a line that is still is checked. */
const STILL_MS = 5000
/** How long a still line may take to answer, and one that hasn't opened at once to open: it may only be slow. */
const SLOW_MS = 6000

/**
 * The line to the other party through the service. When it breaks, it comes back by itself; frames that are sent
 * meanwhile are lost.
 */
export class CallLine {
  #socket: WebSocket | null = null
  #tries = 0
  #retry: ReturnType<typeof setTimeout> | undefined
  #limit: ReturnType<typeof setTimeout> | undefined

  constructor(
    private readonly address: string,
    private readonly hear: (frame: ChannelFrame | PeerFrame) => void,
    /** Called when the service lets nobody into this call any more. */
    private readonly over: () => void,
  ) {
    this.#connect()
  }

  get isOpen(): boolean {
    return this.#socket?.readyState === WebSocket.OPEN
  }

  send(frame: PeerFrame | OwnFrame): void {
    if (this.isOpen) this.#socket?.send(JSON.stringify(frame))
  }

  /** Checks the line, which may be dead without a sign: if the service doesn't answer, a new line is made. */
  check(answerMs = ANSWER_MS): void {
    if (!this.isOpen) return
    this.send({ type: 'ping' })
    clearTimeout(this.#limit)
    this.#limit = setTimeout(() => this.#reconnect(), answerMs)
  }

  close(): void {
    this.send({ type: 'leave' })
    this.#drop()
  }

  #connect(): void {
    const socket = new WebSocket(this.address)
    this.#socket = socket
    this.#limit = setTimeout(() => this.#reconnect(), this.#tries === 0 ? ANSWER_MS : SLOW_MS)
    socket.onopen = () => {
      this.#lives()
      this.#tries = 0
    }
    socket.onmessage = ({ data }) => {
      this.#lives()
      this.hear(JSON.parse(data))
    }
    socket.onclose = ({ code }) => {
      if (!OVER.includes(code)) return this.#reconnect()
      this.#drop()
      this.over()
    }
  }

  /**
   * Notes that the line has just worked, and checks it later. The two may hear each other over another network while
   * this line is dead, and the service ends the call of an app that is silent for 15 s.
   */
  #lives(): void {
    clearTimeout(this.#limit)
    this.#limit = setTimeout(() => this.check(SLOW_MS), STILL_MS)
  }

  #reconnect(): void {
    this.#drop()
    const pause = PAUSES[Math.min(this.#tries++, PAUSES.length - 1)]
    this.#retry = setTimeout(() => this.#connect(), pause)
  }

  #drop(): void {
    clearTimeout(this.#retry)
    clearTimeout(this.#limit)
    const socket = this.#socket
    this.#socket = null
    if (!socket) return
    socket.onopen = socket.onmessage = socket.onclose = null
    socket.close()
  }
}
