import { AsyncNotifier } from '~/core/AsyncNotifier'
import { KeyValueStore } from '~/core/KeyValueStore'
import { userIdProvider } from '~/core/session'
import { userScope } from '~/core/userScope'
import { ApiError } from '~/net/ApiError'
import { askAgainIfLost } from '~/net/askAgainIfLost'
import { settingsApi, type UserSetting, type UserSettings } from './userSettings'

/** The key for the user's choice of `personality`, which counts here: not every service stores it. */
const tasteKey = () => `check_open_recommend-${userIdProvider.state}`

/** The user's switches that the service stores. */
export class UserSettingsNotifier extends AsyncNotifier<UserSettings> {
  constructor(private readonly page: AbortSignal) {
    super(async (signal) => {
      const settings = await settingsApi.load({}, { signal })
      return { ...settings, personality: KeyValueStore.current.readBool(tasteKey()) ?? settings.personality }
    }, page)
  }

  /** Saves a switch, and shows its new value once the service has taken it. Goes on when the page closes. */
  async save(name: UserSetting, on: boolean): Promise<void> {
    const key = tasteKey()
    const before = KeyValueStore.current.readBool(key)
    // Until the service has answered only it knows which choice counts: the answer may be lost.
    if (name === 'personality') await KeyValueStore.current.remove(key)
    const send = () => settingsApi.update({ [name]: on ? 'True' : 'False' })
    await askAgainIfLost(send, userScope.signal).catch(async (error) => {
      const isRefused = name === 'personality' && error instanceof ApiError
      if (isRefused && before !== null) await KeyValueStore.current.write(key, before)
      throw error
    })
    if (name === 'personality') await KeyValueStore.current.write(key, on)
    const { data } = this.state
    if (data && !this.page.aborted) this.publish({ phase: 'data', data: { ...data, [name]: on } })
  }
}
