import { TplBean } from '~/im/models/TplBean'
import { type Call, refuse } from '../../call'
import { refuseImproper } from '../safety/safety'

/** Words in a message that the service reacts to, as a real one does after a review. */
export const CHAT_WORDS = { masked: '笨蛋', onlySender: '加微信', money: '转账' } as const

const bubble = { goldExpendBubbleContent: '充值后可以继续聊天', goldExpendBubbleTime: '5' }

/** The refusals that a tester can cause: the text "#1001" is refused with code 1001. */
export const refusals = {
  1001: () => refuse(1001, '金币不足', bubble),
  1010: () => refuse(1010, '免费消息数已用完', bubble),
  1011: () => refuse(1011, '3'),
  1020: () => refuse(1020, '完成真人认证后，可以继续发消息_认证只需要一分钟'),
  2502: () => refuse(2502, '聊天次数已用完'),
}

export function refuseByText(text: string): void {
  const code = /^#(\d{4})$/.exec(text)?.[1] ?? ''
  if (Object.hasOwn(refusals, code)) throw refusals[Number(code) as keyof typeof refusals]()
  refuseImproper(text)
}

/** The text that the receiver gets in place of this one; null when the text stays as it is. */
export function maskedText(text: string): string | null {
  const { masked } = CHAT_WORDS
  return text.includes(masked) ? text.replaceAll(masked, '*'.repeat(masked.length)) : null
}

export const fraudTip = ({ origin }: Call) =>
  TplBean.make({
    textTpl: '涉及钱财请务必谨慎，遇到可疑情况可以${touchText}',
    textParams: { '${touchText}': '联系客服' },
    textStyles: JSON.stringify([
      {
        styleType: 'basic',
        color: '#5FAFF8',
        el: '${touchText}',
        touchType: 'OpenUrlPage',
        touchValue: `${origin}web/service.html`,
      },
    ]),
    showType: 'Both',
  })
