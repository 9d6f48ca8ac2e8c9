import { KeyValueStore } from '~/core/KeyValueStore'

const KEY = 'asked_wechat'

/** The `state` of the last login that WeChat was asked for: phones end the app while WeChat is in front. */
export const askedWeChat = {
  keep: (state: string): void => void KeyValueStore.current.write(KEY, state),
  /** Gives it once: an answer that doesn't come after the next start never will. Empty when there is none. */
  take(): string {
    const state = KeyValueStore.current.readString(KEY) ?? ''
    if (state) void KeyValueStore.current.remove(KEY)
    return state
  },
}
