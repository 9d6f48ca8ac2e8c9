import { flag, type RecordOf, record } from '~/core/record'
import { post } from '~/net/endpoint'

/** What the service keeps of the user's wishes, beside the prices. */
export const MessageSettings = record('MessageSettings', {
  /** The service greets fitting people in the user's name. */
  redPacketMsg: flag(),
  /** The switch for it is offered. */
  showChatUp: flag(),
  showFee: flag(true),
  hideLevel: flag(),
  hideLocation: flag(),
  /** Others don't learn that the user has looked at their pages. */
  hideHomepageTrace: flag(),
  /** Recommendations may follow the user's tastes. */
  personality: flag(),
})
export type MessageSettings = RecordOf<typeof MessageSettings>

export type MessageSetting =
  'redPacketMsg' | 'hideLevel' | 'hideLocation' | 'hideHomepageTrace' | 'personality'

export const settingsApi = {
  getMessageSettings: post('social/user/message/settings', MessageSettings, { untoasted: true }),
  updateMessageSettings: post('social/user/message/updateSettings').takes<
    Partial<Record<MessageSetting, 'True' | 'False'>>
  >(),
}
