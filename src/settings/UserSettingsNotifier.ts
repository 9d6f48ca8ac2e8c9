import { AsyncNotifier } from '~/core/AsyncNotifier'
import { userScope } from '~/core/userScope'
import { askAgainIfLost } from '~/net/askAgainIfLost'
import { settingsApi, type UserSetting, type UserSettings } from './userSettings'

/** The user's switches that the service stores. */
export class UserSettingsNotifier extends AsyncNotifier<UserSettings> {
  constructor(private readonly page: AbortSignal) {
    super((signal) => settingsApi.load({}, { signal }), page)
  }

  /** Saves a switch, and shows its new value once the service has taken it. Goes on when the page closes. */
  async save(name: UserSetting, on: boolean): Promise<void> {
    const send = () => settingsApi.update({ [name]: on ? 'True' : 'False' })
    await askAgainIfLost(send, userScope.signal)
    const { data } = this.state
    if (data && !this.page.aborted) this.publish({ phase: 'data', data: { ...data, [name]: on } })
  }
}
