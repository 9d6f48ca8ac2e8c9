import { perEdition } from '~/core/editions'

/** The differences between the editions' conversation lists. */
interface ConversationLook {
  /** The picture that is shown while there was no visitor. */
  readonly visitor: string
  readonly aiMark: string
  readonly systemNoticeIcon: string
  readonly settingsIcon: string
  /** The font weight of the names in the rows. */
  readonly nameWeight: number
  readonly dividers: boolean
  readonly helperTipLines: number
  /** The greatest number of lines that tell of the last visitor. */
  readonly visitorLines: number
  /** The corner radius of the helpers' pictures above the conversations. */
  readonly helperRadius: number | string
  /** Whether a further tap on the message tab scrolls to the first unread conversation. */
  readonly tabTapFindsUnread: boolean
}

const common: ConversationLook = {
  visitor: 'assets/images/common/icon_msg_visitor_message.webp',
  aiMark: 'assets/images/message/ic_home_item_ai.png',
  systemNoticeIcon: 'assets/images/common/icon_message_system.png',
  settingsIcon: 'assets/images/message/icon_message_setting.png',
  nameWeight: 500,
  dividers: true,
  helperTipLines: 2,
  visitorLines: 2,
  helperRadius: 18,
  tabTapFindsUnread: true,
}

const nolo: ConversationLook = {
  visitor: 'packages/brand_nolo/assets/images/message/icon_msg_visitor_message.png',
  aiMark: 'packages/brand_nolo/assets/images/common/icon_ai.png',
  systemNoticeIcon: 'packages/brand_nolo/assets/images/message/icon_message_system.png',
  settingsIcon: 'packages/brand_nolo/assets/images/message/icon_message_setting_02.png',
  nameWeight: 600,
  dividers: false,
  helperTipLines: 1,
  visitorLines: 1,
  helperRadius: '50%',
  tabTapFindsUnread: false,
}

export const conversationLook = perEdition({ common, nolo })
