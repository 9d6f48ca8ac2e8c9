import { MessageDetailModel } from '~/chat/models/MessageDetailModel'
import type { JsonMap } from '~/core/json'
import { IntimateBean } from '~/im/models/IntimateBean'
import type { Call } from '../../call'
import { chatUserOf } from '../../people/chatUser'
import type { Person } from '../../people/Person'
import { relations } from '../../people/relations'
import type { World } from '../../world'
import { backgroundOf } from './backgrounds'

/** What a chat knows of the two when it opens. */
export function chatDetail({ world, me }: Call, friend: Person, more: Partial<MessageDetailModel>): JsonMap {
  return MessageDetailModel.write(
    MessageDetailModel.make({
      user: chatUserOf(world, me, me),
      friendUser: chatUserOf(world, friend, me),
      intimate: intimacyOf(world, me, friend),
      beans: world.ledger.coinsOf(me.id),
      chatBg: backgroundOf(me, friend),
      myVoiceFee: me.voicePrice,
      myVideoFee: me.videoPrice,
      ...more,
    }),
  )
}

export function intimacyOf(world: World, me: Person, friend: Person): IntimateBean {
  const { level, value } = relations(world).between(me.id, friend.id)
  return IntimateBean.make({
    intimateLevel: level,
    nextIntimateLevel: level + 1,
    intimateNum: value,
    nextIntimateNum: 10 * (level + 1) ** 2,
    imUserId: String(friend.id),
    userIds: [me.id, friend.id],
  })
}
