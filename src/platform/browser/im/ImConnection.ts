import { IM_OK, IM_TOKEN_INVALID, type ImStatus } from '../../im'
import { log } from '../../log'
import { readFrame, type ServiceFrame, type WindowFrame } from './protocol'

type Welcome = Extract<ServiceFrame, { type: 'welcome' }>

export interface ConnectionListener {
  status(status: ImStatus): void
  /** Called when the service has accepted the token. The status becomes "connected" when the promise has resolved. */
  welcome(frame: Welcome): Promise<void>
  frame(frame: ServiceFrame): void
}

const FIRST_WAIT = 500
const LONGEST_WAIT = 15_000
const OPENING_LIMIT = 10_000
const PING_EVERY = 20_000
const PONG_LIMIT = 5_000

/**
 * The connection to the messaging service. After a loss it connects again by itself, with growing pauses, until it is
 * closed, the token is refused or the account logs in elsewhere.
 */
export class ImConnection {
  #token = ''
  #socket: WebSocket | null = null
  #ready = false
  #tries = 0
  #retry: ReturnType<typeof setTimeout> | undefined
  #limit: ReturnType<typeof setTimeout> | undefined
  #pings: ReturnType<typeof setInterval> | undefined

  constructor(
    private readonly address: string,
    private readonly Socket: typeof WebSocket,
    private readonly listener: ConnectionListener,
  ) {}

  open(token: string): void {
    this.close()
    this.#token = token
    this.#tries = 0
    this.#connect()
  }

  close(): void {
    clearTimeout(this.#retry)
    clearTimeout(this.#limit)
    clearInterval(this.#pings)
    const socket = this.#socket
    this.#token = ''
    this.#socket = null
    this.#ready = false
    socket?.close()
  }

  /** Sends a frame; false when there is no connection. */
  send(frame: WindowFrame | Blob): boolean {
    if (!this.#ready || this.#socket?.readyState !== 1) return false
    this.#socket.send(frame instanceof Blob ? frame : JSON.stringify(frame))
    return true
  }

  /**
   * Checks the connection when the network or the page has come back or gone, or connects at once instead of after the
   * pause. An attempt from before may hang for long, so a new one replaces it.
   */
  wake(isBack: boolean): void {
    if (this.#ready) this.#ping()
    else if (this.#token && (isBack || !this.#socket)) this.open(this.#token)
  }

  #connect(): void {
    clearTimeout(this.#retry)
    this.#tries++
    this.listener.status('connecting')
    const socket = new this.Socket(this.address)
    this.#socket = socket
    const current = () => this.#socket === socket
    socket.onopen = () => socket.send(JSON.stringify({ type: 'hello', token: this.#token }))
    socket.onmessage = ({ data }) => {
      if (!current()) return
      const frame = readFrame(data) as ServiceFrame | null
      if (frame) this.#receive(frame, socket)
      else log('⚠️ The messaging service has sent something that is no frame')
    }
    socket.onerror = () => {}
    socket.onclose = () => {
      if (current()) this.#lost()
    }
    this.#limit = setTimeout(() => this.#lost(), OPENING_LIMIT)
  }

  #receive(frame: ServiceFrame, socket: WebSocket): void {
    this.#heard()
    if (frame.type === 'kicked') this.#end('kickedOffline')
    else if (frame.type !== 'welcome') this.listener.frame(frame)
    else if (frame.code === IM_OK) void this.#welcome(frame, socket)
    else {
      this.#end(frame.code === IM_TOKEN_INVALID ? 'tokenIncorrect' : 'blocked')
    }
  }

  async #welcome(frame: Welcome, socket: WebSocket): Promise<void> {
    await this.listener.welcome(frame)
    if (this.#socket !== socket) return
    this.#ready = true
    this.#tries = 0
    this.#pings = setInterval(() => this.#ping(), PING_EVERY)
    this.listener.status('connected')
  }

  #end(status: ImStatus): void {
    this.close()
    this.listener.status(status)
  }

  #ping(): void {
    this.send({ type: 'ping' })
    clearTimeout(this.#limit)
    this.#limit = setTimeout(() => this.#lost(), PONG_LIMIT)
  }

  #heard(): void {
    clearTimeout(this.#limit)
  }

  #lost(): void {
    const token = this.#token
    this.close()
    this.#token = token
    const wait = Math.min(FIRST_WAIT * 2 ** this.#tries, LONGEST_WAIT)
    this.#retry = setTimeout(() => this.#connect(), wait * (0.75 + Math.random() / 2))
    this.listener.status(globalThis.navigator?.onLine === false ? 'networkUnavailable' : 'unconnected')
  }
}
