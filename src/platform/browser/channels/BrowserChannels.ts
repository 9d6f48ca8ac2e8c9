import { ChannelError, type NativeChannels, NOT_IMPLEMENTED } from '../../Platform'
import type { Channel, ChannelHost, ChannelMethods } from './Channel'
import { loadChannel } from './loadChannel'

/** Channels whose last event waits for its first listener: such an event may have started the app. */
const kept = new Set([
  'native_notification_events',
  'native_push_route_events',
  'wechat_sdk_events',
  'native_wechat_events',
])

type Handler = (method: string, args: unknown) => unknown

export class BrowserChannels implements NativeChannels {
  readonly #host: ChannelHost
  readonly #made = new Map<string, ChannelMethods>()
  readonly #handlers = new Map<string, Handler>()
  readonly #listeners = new Map<string, Set<(event: unknown) => void>>()
  /** The last event that nobody has heard, of each channel in `kept`. */
  readonly #unheard = new Map<string, unknown>()
  readonly ready = Promise.resolve()

  constructor(
    private readonly table: Record<string, Channel>,
    host: Omit<ChannelHost, 'callApp' | 'emit'>,
  ) {
    this.#host = {
      ...host,
      callApp: (...call) => this.callApp(...call),
      emit: (...event) => this.emit(...event),
    }
  }

  async invoke(channel: string, method: string, args?: unknown): Promise<unknown> {
    const make = Object.hasOwn(this.table, channel) ? this.table[channel] : await loadChannel(channel)
    if (!make) throw missing(channel)
    const methods = this.#made.get(channel) ?? make(this.#host)
    this.#made.set(channel, methods)
    return call(methods, channel, method, args)
  }

  handle(channel: string, handler: Handler): void {
    this.#handlers.set(channel, handler)
  }

  events(channel: string, listener: (event: unknown) => void): () => void {
    // Each subscription has an entry of its own, so that the same function can listen twice.
    const entry = (event: unknown) => listener(event)
    const listeners = this.#listeners.get(channel) ?? new Set()
    this.#listeners.set(channel, listeners.add(entry))
    if (this.#unheard.has(channel)) entry(this.#unheard.get(channel))
    this.#unheard.delete(channel)
    return () => listeners.delete(entry)
  }

  readFile(path: string): Promise<Blob | null> {
    return this.#host.files.read(path)
  }

  /** Calls the app's handler, as the native side does. */
  async callApp(channel: string, method: string, args?: unknown): Promise<unknown> {
    const handler = this.#handlers.get(channel)
    if (!handler) throw new ChannelError(NOT_IMPLEMENTED, `The app does not answer ${channel}`)
    return handler(method, args)
  }

  emit(channel: string, event: unknown): void {
    const listeners = [...(this.#listeners.get(channel) ?? [])]
    if (kept.has(channel) && listeners.length === 0) this.#unheard.set(channel, event)
    for (const listener of listeners) listener(event)
  }
}

/** Calls a method. Every failure becomes a `ChannelError`, as with the native side. */
export async function call(
  methods: ChannelMethods,
  owner: string,
  method: string,
  args: unknown,
): Promise<unknown> {
  if (!Object.hasOwn(methods, method)) throw missing(`${owner}.${method}`)
  try {
    return await methods[method]!((args ?? {}) as Record<string, unknown>)
  } catch (error) {
    if (error instanceof ChannelError) throw error
    const { name, message } = error as Error
    throw new ChannelError(name, message)
  }
}

function missing(what: string): ChannelError {
  return new ChannelError(NOT_IMPLEMENTED, `A browser has no ${what}`)
}
