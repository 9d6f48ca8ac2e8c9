import type { RawData, WebSocket } from 'ws'
import { readFrame, type ServiceFrame } from '~/platform/browser/im/protocol'

/** The connection of an open window of the app. */
export class ImWindow {
  #alive = true
  #open = true

  constructor(private readonly socket: WebSocket) {
    socket.on('error', () => socket.terminate())
    socket.on('pong', () => {
      this.#alive = true
    })
  }

  send(frame: ServiceFrame): void {
    if (this.socket.readyState === this.socket.OPEN) this.socket.send(JSON.stringify(frame))
  }

  /** Ends the connection; frames that still arrive are ignored. */
  close(): void {
    this.#open = false
    this.socket.close()
  }

  /** Asks the window for a sign of life. Ends the connection when the last question got no answer. */
  check(): void {
    if (this.#alive) this.socket.ping()
    else this.socket.terminate()
    this.#alive = false
  }

  /** Passes each frame on as an object. Ends the connection when a frame isn't one. */
  listen(hear: (frame: Record<string, unknown>) => void): void {
    this.socket.on('message', (data: RawData) => {
      if (!this.#open) return
      this.#alive = true
      try {
        const buffer = Array.isArray(data) ? Buffer.concat(data) : Buffer.from(data as Buffer)
        const frame = readFrame(buffer.toString())
        if (frame) return hear(frame)
      } catch (error) {
        console.error('A frame of the messaging service:', error)
      }
      this.socket.close(1007)
    })
  }

  onClose(listener: () => void): void {
    this.socket.on('close', listener)
  }
}
