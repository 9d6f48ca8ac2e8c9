import { AsyncNotifier } from '~/core/AsyncNotifier'
import { type MessageSetting, type MessageSettings, settingsApi } from './messageSettings'

/** The switches that the service keeps. */
export class MessageSettingsNotifier extends AsyncNotifier<MessageSettings> {
  constructor(private readonly page: AbortSignal) {
    super((signal) => settingsApi.getMessageSettings({}, { signal }), page)
  }

  /** Shows the new value once the service has taken it, which it does even when the page has been left. */
  async save(name: MessageSetting, on: boolean): Promise<void> {
    await settingsApi.updateMessageSettings({ [name]: on ? 'True' : 'False' })
    const { data } = this.state
    if (data && !this.page.aborted) this.publish({ phase: 'data', data: { ...data, [name]: on } })
  }
}
