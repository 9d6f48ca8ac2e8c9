import { FeeSettings, PriceOption } from '~/call/fees/FeeSettings'
import { parseBool, parseDecimal } from '~/core/json'
import { UserSettings } from '~/settings/userSettings'
import { bodyText, type Call, CODE, refuse } from '../../call'
import { feature } from '../../feature'
import { messagePriceOf } from '../../people/Person'
import { levelOf } from '../profile/levels'

/** `fromCharm` is the level of charm from which on a user can choose the price. */
type Price = readonly [coins: number, fromCharm: number, desc?: string]

/** The prices that a user can choose for a message, and for a minute of a call. */
const priceLists = {
  msgFee: [
    [1, 0, '新人首选'],
    [2, 0],
    [3, 5, '大多数人的选择'],
    [5, 10],
    [8, 20],
    [10, 25],
  ],
  voiceFee: [
    [50, 0, '新人首选'],
    [80, 0],
    [100, 0, '大多数人的选择'],
    [120, 5],
    [150, 15],
    [200, 25],
  ],
  videoFee: [
    [100, 0, '新人首选'],
    [150, 0],
    [200, 0, '大多数人的选择'],
    [260, 5],
    [300, 15],
    [400, 25],
  ],
} satisfies Record<string, readonly Price[]>

function offered(name: keyof typeof priceLists, { me, world }: Call): PriceOption[] {
  const charm = levelOf(world, me, 'charm')
  return priceLists[name]
    .filter(([, fromCharm]) => charm >= fromCharm)
    .map(([fee, , desc = '']) => PriceOption.make({ fee, desc }))
}

/**
 * What users have set: what others learn of them, whether the service greets people in their name, whether they take
 * calls, and what they ask for messages and calls.
 */
export const settings = feature({
  endpoints: {
    'social/user/message/settings': (call) => {
      const { me, origin } = call
      return {
        ...UserSettings.write(me.wishes),
        ...FeeSettings.write({
          voiceAnswer: me.takesVoiceCalls,
          videoAnswer: me.takesVideoCalls,
          msgFee: messagePriceOf(me),
          voiceFee: me.voicePrice,
          videoFee: me.videoPrice,
          msgFeeDetailList: offered('msgFee', call),
          voiceFeeDetailList: offered('voiceFee', call),
          videoFeeDetailList: offered('videoFee', call),
          exchangeUrl: `${origin}web/help/prices.html`,
        }),
      }
    },

    'social/user/message/updateSettings': (call) => {
      const { me, body } = call
      if ('voiceAnswer' in body) me.takesVoiceCalls = parseBool(body.voiceAnswer)
      if ('videoAnswer' in body) me.takesVideoCalls = parseBool(body.videoAnswer)
      const wishes = UserSettings.read({ ...UserSettings.write(me.wishes), ...body })
      me.wishes = { ...wishes, showChatUp: true, showFee: true }
      if ('msgFee' in body) me.messagePrice = chosenPrice(call, 'msgFee')
      if ('voiceFee' in body) me.voicePrice = chosenPrice(call, 'voiceFee')
      if ('videoFee' in body) me.videoPrice = chosenPrice(call, 'videoFee')
      return null
    },
  },
})

function chosenPrice(call: Call, name: keyof typeof priceLists): number {
  const price = parseDecimal(bodyText(call, name))
  if (!offered(name, call).some(({ fee }) => fee === price))
    throw refuse(CODE.badRequest, '还不能选择这个价格')
  return price ?? 0
}
