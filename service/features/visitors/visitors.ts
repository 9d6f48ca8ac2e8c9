import { VisitorItem, VisitorListInfo } from '~/social/visitors/VisitorItem'
import { VisitorPermissionInfo } from '~/social/visitors/VisitorPermissionInfo'
import { CODE, pageOf, refuse } from '../../call'
import { feature } from '../../feature'
import { ageOf } from '../../people/Person'
import { cityText } from '../../people/positions'
import { agoText } from '../../people/presence'
import { mayExchange } from '../vip/exchange'
import { visits } from './visits'

/** The people who have looked at the user's home page. */
export const visitors = feature({
  endpoints: {
    /**
     * Whether the user may see the visitors, as members do. A user who has earned enough can become a member for it.
     */
    'social/friend/relation/visitPermission': ({ me, world, origin }) =>
      VisitorPermissionInfo.write({
        hasPermission: me.vip,
        exchangeVip: mayExchange(world, me),
        exchangeUrl: `${origin}web/exchange.html`,
      }),

    'social/friend/relation/visitLog': (call) => {
      const { me, world } = call
      if (!me.vip) throw refuse(CODE.forbidden, '开通会员后可以查看访客')
      const { items, hasMore } = pageOf(call, visits(world).of(me.id))
      visits(world).markSeen(me.id)
      const list = items.flatMap(({ id, count, time }) => {
        const person = world.person(id)
        if (!person) return []
        return VisitorItem.make({
          userId: person.id,
          nickName: person.nickname,
          headPic: person.headPic,
          age: ageOf(person, world.now()),
          sex: person.sex,
          headRealPeople: person.realPerson,
          area: cityText(me, person),
          visitCount: count,
          visitTime: agoText(world.now() - time),
        })
      })
      return VisitorListInfo.write(VisitorListInfo.make({ list, hasMore }))
    },
  },
  start(world) {
    // Who has looked at a page was here: others read that from the beginning.
    visits(world)
    return () => {}
  },
})
