import { AsyncNotifier } from '~/core/AsyncNotifier'
import { boolToJsonString } from '~/core/json'
import { userScope } from '~/core/userScope'
import { askAgainIfLost } from '~/net/askAgainIfLost'
import { post } from '~/net/endpoint'
import { FeeSettings, withChosenFees } from './FeeSettings'

type Setting = 'voiceAnswer' | 'videoAnswer' | 'msgFee' | 'voiceFee' | 'videoFee'

const feeApi = {
  load: post('social/user/message/settings', FeeSettings),
  update: post('social/user/message/updateSettings').takes<Partial<Record<Setting, string>>>(),
}

export class FeeSettingsNotifier extends AsyncNotifier<FeeSettings> {
  constructor(private readonly page: AbortSignal) {
    super(async (signal) => withChosenFees(await feeApi.load({}, { signal })), page)
  }

  /**
   * Saves a setting and shows it once the service has taken it. The change is also sent when the page has been left.
   */
  async save<Name extends Setting>(name: Name, value: FeeSettings[Name]): Promise<void> {
    const setting = { [name]: typeof value === 'boolean' ? boolToJsonString(value) : String(value) }
    await askAgainIfLost(() => feeApi.update(setting), userScope.signal)
    const { phase, data } = this.state
    if (phase !== 'data' || this.page.aborted) return
    this.publish({ phase, data: { ...data, [name]: value } })
    // An answer that is on its way may be older than the change.
    void this.reloadChanged()
  }
}
