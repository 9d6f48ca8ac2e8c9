import { AsyncNotifier } from '~/core/AsyncNotifier'
import { type MessageSetting, type MessageSettings, settingsApi } from './messageSettings'

/** The user's switches that the service stores. */
export class MessageSettingsNotifier extends AsyncNotifier<MessageSettings> {
  constructor(private readonly page: AbortSignal) {
    super((signal) => settingsApi.getMessageSettings({}, { signal }), page)
  }

  /** Saves a switch, and shows its new value once the service has taken it. Goes on when the page closes. */
  async save(name: MessageSetting, on: boolean): Promise<void> {
    await settingsApi.updateMessageSettings({ [name]: on ? 'True' : 'False' })
    const { data } = this.state
    if (data && !this.page.aborted) this.publish({ phase: 'data', data: { ...data, [name]: on } })
  }
}
