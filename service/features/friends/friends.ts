import { ContactUser, ContactUserListInfo } from '~/social/friends/ContactUser'
import { pageOf } from '../../call'
import { feature } from '../../feature'
import { friendOf } from '../../people/friendOf'
import { ageOf } from '../../people/Person'
import { blocks } from '../../people/pairs'
import { presenceOf } from '../../people/presence'
import { relations } from '../../people/relations'
import { ongoingCalls } from '../calls/OngoingCalls'
import { endCloseness } from '../intimacy/closeness'
import { visits } from '../visitors/visits'

/** Close friends, and people whom the user has blocked. */
export const friends = feature({
  endpoints: {
    'social/friend/relation/linkInfo': (call) => {
      const { world, me } = call
      const { items, offset, hasMore } = pageOf(call, relations(world).friendsOf(me.id))
      const linkList = items.flatMap(({ id, intimacy }) => {
        const friend = world.person(id)
        if (!friend) return []
        const { nickname, headPic, signature, sex } = friend
        return ContactUser.make({
          userId: id,
          imUserId: String(id),
          nickname,
          headPic,
          mySign: signature,
          sex: sex === 'Male' ? 'boy' : 'girl',
          age: ageOf(friend, world.now()),
          intimateLevel: intimacy.level,
          num: intimacy.value,
          changeNum: intimacy.change,
          ...presenceOf(world, friend),
        })
      })
      return ContactUserListInfo.write(ContactUserListInfo.make({ linkList, hasMore, offset }))
    },

    'social/friend/relation/dismiss': (call) => {
      const friend = friendOf(call, call.body.friendId)
      // Anybody can ask for this, again and again: only who loses a friend by it is told.
      if (relations(call.world).between(call.me.id, friend.id).value === 0) return null
      endCloseness(call.world, call.me, friend)
      // The notice shows a name, with which a blocked person could still say something.
      if (blocks(call.world).has(friend.id, call.me.id)) return null
      call.world.im.notice(friend.id, 'systemNoticeSender', {
        title: '密友关系已解除',
        subTitle: '密友关系已解除',
        body: `${call.me.nickname} 解除了和你的密友关系，亲密度已清零。`,
        icon: '',
        touchType: '',
        touchValue: '',
      })
      return null
    },

    'social/friend/relation/black': (call) => {
      const friend = friendOf(call, call.body.friendId)
      blocks(call.world).set(call.me.id, friend.id, true)
      visits(call.world).removeBetween(call.me.id, friend.id)
      ongoingCalls(call.world).endBetween(call.me, friend)
      return null
    },
    'social/friend/relation/recover': (call) => {
      blocks(call.world).set(call.me.id, friendOf(call, call.body.friendId).id, false)
      return null
    },
  },
})
