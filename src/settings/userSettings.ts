import { flag, type RecordOf, record } from '~/core/record'
import { post } from '~/net/endpoint'

/** The user's settings that the service stores, except those for calls and prices, which `call/fees` has. */
export const UserSettings = record('UserSettings', {
  /** Whether the service greets people who fit, in the user's name. */
  redPacketMsg: flag(),
  /** Whether the page offers the switch for `redPacketMsg`. */
  showChatUp: flag(),
  /** Whether the page offers the prices of messages and calls. */
  showFee: flag(true),
  hideLevel: flag(),
  hideLocation: flag(),
  /** Whether the user's visits stay hidden from the people whose pages they look at. */
  hideHomepageTrace: flag(),
  /** Whether recommendations may follow the user's tastes. */
  personality: flag(),
})
export type UserSettings = RecordOf<typeof UserSettings>

/** The settings that the user can change. */
export type UserSetting = Exclude<keyof UserSettings, 'showChatUp' | 'showFee'>

export const settingsApi = {
  load: post('social/user/message/settings', UserSettings),
  update: post('social/user/message/updateSettings').takes<Partial<Record<UserSetting, 'True' | 'False'>>>(),
}
