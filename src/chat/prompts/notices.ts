import { parseSegments } from '~/im/models/parseSegments'
import { type ProcessedTpl, TplBean } from '~/im/models/TplBean'
import type { ImMessageSender } from '~/im/send/ImMessageSender'

const COLOR = '#5FAFF8'

interface Link {
  readonly text: string
  readonly touchType?: string
  readonly touchValue?: string
  readonly underlined?: boolean
}

/** Makes a notice of the app. Its `links` replace "${touchText}", or "${touchText0}" and so on. */
function notice(textTpl: string, links: readonly Link[], textTouch = ''): ProcessedTpl {
  const placeholders = links.map((_, i) => (links.length > 1 ? `\${touchText${i}}` : '${touchText}'))
  return parseSegments(
    TplBean.make({
      textTpl,
      textTouch,
      textParams: Object.fromEntries(links.map(({ text }, i) => [placeholders[i], text])),
      textStyles: JSON.stringify(
        links.map(({ touchType, touchValue, underlined }, i) => ({
          styleType: 'basic',
          color: COLOR,
          ...(underlined && { underLineColor: COLOR }),
          el: placeholders[i],
          ...(touchType && { touchType }),
          ...(touchValue && { touchValue }),
        })),
      ),
    }),
  )
}

export const notices = {
  freeQuotaUsedUp: (fee: number, targetId: string) =>
    notice(
      `免费消息数已用完，对方设置${fee}金币/条消息,点击右上角查看\${touchText0}。立即\${touchText1}继续聊天或\${touchText2}领金币。`,
      [
        { text: '付费关系', underlined: true, touchType: 'ChargeRelation', touchValue: targetId },
        { text: '充值', touchType: 'Recharge' },
        { text: '做任务', touchType: 'TaskCenter' },
      ],
    ),
  vipOffer: () =>
    notice('开通${touchText}享聊天5折，立即开通享受优惠', [
      {
        text: '至尊VIP',
        touchType: 'OpenVip',
        touchValue: JSON.stringify({ type: 'VipChat', triggerType: 'ChatTips' }),
      },
    ]),
  ownRealPerson: () =>
    notice(
      '回复他人消息即可获得收益，平台提倡真实交友，您可以${touchText}',
      [{ text: '真人认证', touchType: 'RealHead' }],
      'RealHead',
    ),
  ownProfile: () =>
    notice(
      '回复消息即可赚钱，${touchText} 会提升自己的魅力哦',
      [{ text: '完善个人资料、上传新照片', touchType: 'EditMineHomePage' }],
      'EditMineHomePage',
    ),
  peerVerified: () => notice('平台提倡真实交友，对方已完成${touchText}', [{ text: '真人认证' }], 'RealHead'),
  peerNotVerified: () =>
    notice('对方未完成真人认证，请谨慎交谈，${touchText}', [{ text: '邀请对方认证' }], 'InviteRealHead'),
}

/** Puts a centred notice into a conversation, on this device alone. */
export async function insertNotice(sender: ImMessageSender, notice: TplBean): Promise<void> {
  await sender.insertSimulatedMessage('SystemMessage', { ...notice })
}
