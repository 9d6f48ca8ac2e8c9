import { MessageDetailModel } from '~/chat/models/MessageDetailModel'
import type { JsonMap } from '~/core/json'
import type { Call } from '../../call'
import { chatUserOf } from '../../people/chatUser'
import { closeLook } from '../../people/closeLook'
import type { Person } from '../../people/Person'
import { intimacyOf } from '../intimacy/closeness'
import { backgroundOf } from './backgrounds'

/** What the app learns of two people when it opens their chat. */
export function chatDetail({ world, me }: Call, friend: Person, more: Partial<MessageDetailModel>): JsonMap {
  const intimate = intimacyOf(world, me, friend)
  const look = closeLook(intimate.intimateLevel)
  return MessageDetailModel.write(
    MessageDetailModel.make({
      user: { ...chatUserOf(world, me, me), ...look },
      friendUser: { ...chatUserOf(world, friend, me), ...look, point: friend.signature },
      intimate,
      beans: world.ledger.coinsOf(me.id),
      chatBg: backgroundOf(me, friend),
      myVoiceFee: me.voicePrice,
      myVideoFee: me.videoPrice,
      ...more,
    }),
  )
}
