import type { ChannelFrame, OwnFrame, PeerFrame } from './callFrames'

/** The codes with which the service closes the line when the call is over, or when the user has joined it elsewhere. */
const OVER = [4404, 4409]
const PAUSES = [200, 500, 1000, 2000]
const ANSWER_MS = 3000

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
  check(): void {
    if (!this.isOpen) return
    this.send({ type: 'ping' })
    clearTimeout(this.#limit)
    this.#limit = setTimeout(() => this.#reconnect(), ANSWER_MS)
  }

  close(): void {
    this.send({ type: 'leave' })
    this.#drop()
  }

  #connect(): void {
    const socket = new WebSocket(this.address)
    this.#socket = socket
    this.#limit = setTimeout(() => this.#reconnect(), ANSWER_MS)
    socket.onopen = () => {
      clearTimeout(this.#limit)
      this.#tries = 0
    }
    socket.onmessage = ({ data }) => {
      clearTimeout(this.#limit)
      this.hear(JSON.parse(data))
    }
    socket.onclose = ({ code }) => {
      if (!OVER.includes(code)) return this.#reconnect()
      this.#drop()
      this.over()
    }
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
