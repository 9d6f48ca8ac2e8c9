import { VisitorItem, VisitorListInfo } from '~/social/visitors/VisitorItem'
import { VisitorPermissionInfo } from '~/social/visitors/VisitorPermissionInfo'
import { type Call, pageOf } from '../../call'
import { feature } from '../../feature'
import { ageOf } from '../../people/Person'
import { acquaintancesOf } from '../../people/relations'

/** Who has looked at the user's page. */
export const visitors = feature({
  endpoints: {
    /** Members may see who has looked at them. */
    'social/friend/relation/visitPermission': ({ me }) =>
      VisitorPermissionInfo.write(VisitorPermissionInfo.make({ hasPermission: me.vip })),

    'social/friend/relation/visitLog': (call) => VisitorListInfo.write(visitorsOf(call)),
  },
})

/** A few each day, the latest first. */
function visitorsOf(call: Call): VisitorListInfo {
  const { me, world } = call
  const { items, offset, hasMore } = pageOf(call, acquaintancesOf(world, me, 26).reverse())
  const list = items.map((person, i) =>
    VisitorItem.make({
      userId: person.id,
      nickName: person.nickname,
      headPic: person.headPic,
      age: ageOf(person, world.now()),
      sex: person.sex,
      headRealPeople: person.realPerson,
      area: person.city,
      visitCount: 1 + ((person.id + me.id) % 4),
      visitTime: visitTimeText(offset + i),
    }),
  )
  return VisitorListInfo.make({ list, hasMore })
}

const visitTimeText = (place: number) =>
  place < 3
    ? `${7 + 16 * place}分钟前`
    : place < 9
      ? `${place * 2 - 4}小时前`
      : `${Math.ceil((place - 8) / 4)}天前`
