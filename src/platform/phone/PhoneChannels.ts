import type { BrowserChannels } from '../browser/channels/BrowserChannels'
import { log } from '../log'
import { ChannelError, type NativeChannels, NO_ANSWER, NOT_IMPLEMENTED } from '../Platform'
import { pageChannels } from './channelNames'
import type { PhonePort, PhonePorts } from './findPhonePorts'
import { type FromPhone, readPhoneMessage } from './readPhoneMessage'

/** The time after which a call has failed that the phone neither answers nor takes up. */
const ANSWER_MS = 5000
/** The time after the page has loaded in which the phone may still send its port and its first word. */
const SILENCE_MS = 10_000

const pageOnly = new Set<string>(pageChannels)

interface OpenCall {
  resolve(result: unknown): void
  reject(error: ChannelError): void
  timer: ReturnType<typeof setTimeout>
}

/**
 * The channels of a phone app. The phone answers calls, and the browser those that the phone doesn't know. Calls wait
 * for a phone whose port may still come; without any sign of a phone the browser answers.
 */
export class PhoneChannels implements NativeChannels {
  /** The latest port through which the phone has said something. */
  #phone: { port: PhonePort; number: number } | null = null
  #ports = 0
  readonly #calls = new Map<number, OpenCall>()
  #lastId = 0
  ready: Promise<unknown> = Promise.resolve()

  constructor(private readonly browser: BrowserChannels) {}

  connect(ports: PhonePorts): this {
    const heard = new Promise<void>((hear) => ports((port) => this.#greet(port, hear)))
    this.ready = Promise.race([heard, silence()])
    return this
  }

  async invoke(channel: string, method: string, args?: unknown): Promise<unknown> {
    if (!pageOnly.has(channel)) {
      await this.ready
      try {
        if (this.#phone) return await this.#ask(this.#phone.port, channel, method, await this.#withFile(args))
      } catch (error) {
        if (!(error instanceof ChannelError && error.code === NOT_IMPLEMENTED)) throw error
      }
    }
    return this.browser.invoke(channel, method, args)
  }

  handle(channel: string, handler: (method: string, args: unknown) => unknown): void {
    this.browser.handle(channel, handler)
  }

  events(channel: string, listener: (event: unknown) => void): () => void {
    return this.browser.events(channel, listener)
  }

  /** Replaces a file's path by its content, since the phone can't reach files in the page. */
  async #withFile(args: unknown): Promise<unknown> {
    const path = (args as { filePath?: unknown } | undefined)?.filePath
    const file = typeof path === 'string' ? await this.browser.readFile(path) : null
    return file ? { ...(args as object), filePath: await dataUrlOf(file) } : args
  }

  /** Sends a first call through a port. Any answer shows that somebody listens at the other end. */
  #greet(port: PhonePort, heard: () => void): void {
    const number = ++this.#ports
    port.onmessage = ({ data }) => {
      const message = readPhoneMessage(data)
      if (!message) return log.error(`The phone has sent what is no message: ${String(data).slice(0, 200)}`)
      // An answer from an earlier port doesn't replace a later port.
      if (number > (this.#phone?.number ?? 0)) this.#phone = { port, number }
      heard()
      void this.#take(port, message)
    }
    this.#ask(port, 'native_app', 'hello').catch(() => {})
  }

  #ask(port: PhonePort, channel: string, method: string, args: unknown = {}): Promise<unknown> {
    const id = ++this.#lastId
    return new Promise((resolve, reject) => {
      const timer = setTimeout(() => {
        this.#calls.delete(id)
        reject(new ChannelError(NO_ANSWER, `The phone does not answer ${channel}.${method}`))
      }, ANSWER_MS)
      this.#calls.set(id, { resolve, reject, timer })
      port.postMessage(JSON.stringify({ id, channel, method, args }))
    })
  }

  async #take(port: PhonePort, message: FromPhone): Promise<void> {
    if (message.kind === 'event') return this.browser.emit(message.channel, message.event)
    if (message.kind === 'call') {
      const { id, channel, method, args } = message
      const answer = await this.browser.callApp(channel, method, args).then(
        (result) => ({ id, result: result ?? null }),
        (error) => ({ id, error: { code: error?.code ?? 'error', message: String(error?.message) } }),
      )
      return port.postMessage(JSON.stringify(answer))
    }
    const call = this.#calls.get(message.id)
    if (!call) return
    clearTimeout(call.timer)
    if (message.kind === 'working') return
    this.#calls.delete(message.id)
    if (message.kind === 'error') call.reject(message.error)
    else call.resolve(message.result)
  }
}

function dataUrlOf(file: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(file)
  })
}

/** Resolves when no phone is to be expected any more. HarmonyOS sends its port only when the page has loaded. */
async function silence(): Promise<void> {
  if (document.readyState !== 'complete') {
    await new Promise((loaded) => addEventListener('load', loaded, { once: true }))
  }
  await new Promise((over) => setTimeout(over, SILENCE_MS))
}
