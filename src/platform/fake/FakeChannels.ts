import { ChannelError, type NativeChannels, NOT_IMPLEMENTED } from '../Platform'

/** A value, or a function of the call's arguments that gives the value, a promise of it, or throws. */
export type Answer = ((args: any) => unknown) | object | string | number | boolean | null | undefined

/** An answer that never comes. */
export const never = () => new Promise<never>(() => {})
export const after = (ms: number, value: unknown) => () =>
  new Promise((resolve) => setTimeout(resolve, ms, value))
export const refused =
  (code: string, message = code, details: unknown = null) =>
  () => {
    throw new ChannelError(code, message, details)
  }

/**
 * A native side whose answers the test sets. Calls to modules of the bridge are named "module.method" on the channel
 * "native_bridge". A method without an answer is not implemented.
 */
export class FakeChannels implements NativeChannels {
  ready: Promise<unknown> = Promise.resolve()
  readonly calls: { channel: string; method: string; args: unknown }[] = []
  readonly #answers = new Map<string, Answer>()
  readonly #handlers = new Map<string, (method: string, args: unknown) => unknown>()
  readonly #listeners = new Map<string, Set<(event: unknown) => void>>()

  constructor(answers: Record<string, Record<string, Answer>> = {}) {
    for (const [channel, methods] of Object.entries(answers)) {
      for (const [method, answer] of Object.entries(methods)) this.answer(channel, method, answer)
    }
  }

  answer(channel: string, method: string, answer: Answer): this {
    this.#answers.set(`${channel}/${method}`, answer)
    return this
  }

  async invoke(channel: string, method: string, args?: unknown): Promise<unknown> {
    if (channel === 'native_bridge' && method === 'invoke') {
      const call = args as { module: string; method: string; arguments: unknown }
      return this.#reply(channel, `${call.module}.${call.method}`, call.arguments)
    }
    return this.#reply(channel, method, args)
  }

  #reply(channel: string, method: string, args: unknown): unknown {
    this.calls.push({ channel, method, args })
    const key = `${channel}/${method}`
    if (!this.#answers.has(key)) throw new ChannelError(NOT_IMPLEMENTED, `No answer for ${key}`)
    const answer = this.#answers.get(key)
    return typeof answer === 'function' ? answer(args) : answer
  }

  /** The methods called on a channel, in order. */
  called(channel: string): string[] {
    return this.calls.filter((call) => call.channel === channel).map((call) => call.method)
  }

  handle(channel: string, handler: (method: string, args: unknown) => unknown): void {
    this.#handlers.set(channel, handler)
  }

  /** Calls the app as the native side does. */
  async callApp(channel: string, method: string, args?: unknown): Promise<unknown> {
    const handler = this.#handlers.get(channel)
    if (!handler) throw new ChannelError(NOT_IMPLEMENTED, `The app does not answer ${channel}`)
    return handler(method, args)
  }

  events(channel: string, listener: (event: unknown) => void): () => void {
    const listeners = this.#listeners.get(channel) ?? new Set()
    this.#listeners.set(channel, listeners.add(listener))
    return () => listeners.delete(listener)
  }

  emit(channel: string, event: unknown): void {
    for (const listener of [...(this.#listeners.get(channel) ?? [])]) listener(event)
  }
}
