import { FeeSettings, PriceOption } from '~/call/fees/FeeSettings'
import { parseBool, parseDecimal } from '~/core/json'
import { UserSettings } from '~/settings/userSettings'
import { bodyText, type Call, CODE, refuse } from '../../call'
import { feature } from '../../feature'
import { messagePriceOf, type Person } from '../../people/Person'

type Price = readonly [coins: number, fromLevel: number, desc?: string]

/** The prices that a user can choose for a message, and for a minute of a call. */
const priceLists = {
  msgFee: [
    [1, 1, '新人首选'],
    [2, 1],
    [3, 5, '大多数人的选择'],
    [5, 10],
    [8, 20],
    [10, 25],
  ],
  voiceFee: [
    [50, 1, '新人首选'],
    [80, 1],
    [100, 1, '大多数人的选择'],
    [120, 5],
    [150, 15],
    [200, 25],
  ],
  videoFee: [
    [100, 1, '新人首选'],
    [150, 1],
    [200, 1, '大多数人的选择'],
    [260, 5],
    [300, 15],
    [400, 25],
  ],
} satisfies Record<string, readonly Price[]>

const offered = (name: keyof typeof priceLists, { level }: Person) =>
  priceLists[name]
    .filter(([, fromLevel]) => level >= fromLevel)
    .map(([fee, , desc = '']) => PriceOption.make({ fee, desc }))

/**
 * What users have set: what others learn of them, whether the service greets people in their name, whether they take
 * calls, and what they ask for messages and calls.
 */
export const settings = feature({
  endpoints: {
    'social/user/message/settings': ({ me, origin }) => ({
      ...UserSettings.write(me.wishes),
      ...FeeSettings.write({
        voiceAnswer: me.takesVoiceCalls,
        videoAnswer: me.takesVideoCalls,
        msgFee: messagePriceOf(me),
        voiceFee: me.voicePrice,
        videoFee: me.videoPrice,
        msgFeeDetailList: offered('msgFee', me),
        voiceFeeDetailList: offered('voiceFee', me),
        videoFeeDetailList: offered('videoFee', me),
        exchangeUrl: `${origin}web/help/prices.html`,
      }),
    }),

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
  if (!offered(name, call.me).some(({ fee }) => fee === price))
    throw refuse(CODE.badRequest, '还不能选择这个价格')
  return price ?? 0
}
