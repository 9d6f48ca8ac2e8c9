import { currentEdition } from '~/core/editions'

export const antiFraudGuideTitle = () => `《${currentEdition().name}防诈骗指南》`
export const platformRulesTitle = () => `《${currentEdition().name}平台规范》`

/** The safety notice above the messages of every call. The two titles in it are links to their pages. */
export const buildSafetyNotice = () =>
  [
    '安全中心提醒您：去其他平台（微信、qq等），涉及金钱相关内容，请保持高度警惕，谨防被骗！',
    `${antiFraudGuideTitle()}、${platformRulesTitle()}`,
    '如遇诈骗，快速举报。平台内聊天，安全有保障',
  ].join('')
