import { IntimatePrivilegeTouch, SingleIntimatePrivilege } from '~/social/intimacy/PrivateIntimateInfo'
import { BUBBLE_LEVEL, SIGN_LEVEL } from '../../people/closeLook'
import type { Person } from '../../people/Person'

/** From this level on two friends have a place of their own. */
export const SPACE_LEVEL = 6
/** From these levels on calls between the two cost less. */
export const VOICE_DISCOUNT_LEVEL = 3
export const VIDEO_DISCOUNT_LEVEL = 5
/** From this level on so many messages a day between the two cost nothing. */
export const GIVEN_MESSAGES_LEVEL = 10
export const GIVEN_MESSAGES = 3

type Privilege = Partial<SingleIntimatePrivilege> & { intimateLevel: number; privilege: string }

/** What two people may do at each level: the closer they are, the more. */
const ladder: readonly Privilege[] = [
  { intimateLevel: 1, action: '可以', privilege: '发送图片', suffix: '给对方' },
  { intimateLevel: 2, action: '可以', privilege: '发送语音', attach: '听听TA的声音' },
  {
    intimateLevel: VOICE_DISCOUNT_LEVEL,
    action: '解锁',
    privilege: '语音通话',
    suffix: '9折',
    icon: 'phone',
  },
  { intimateLevel: 4, action: '互相可见', privilege: '在线状态', attach: '两人都完成真人认证后生效' },
  {
    intimateLevel: VIDEO_DISCOUNT_LEVEL,
    action: '解锁',
    privilege: '视频通话',
    suffix: '9折',
    icon: 'video',
  },
  {
    intimateLevel: SPACE_LEVEL,
    action: '开通',
    privilege: '好友空间',
    attach: '记录你们的纪念日和小任务',
    icon: 'house',
  },
  { intimateLevel: BUBBLE_LEVEL, action: '获得', privilege: '专属气泡', icon: 'message-circle' },
  {
    intimateLevel: GIVEN_MESSAGES_LEVEL,
    action: '每天赠送',
    privilege: `${GIVEN_MESSAGES}条`,
    suffix: '免费消息',
    icon: 'gift',
  },
  { intimateLevel: SIGN_LEVEL, action: '获得', privilege: '情侣头像框', icon: 'heart' },
]

const REAL_PEOPLE_LEVEL = 4

/** What two people may do, as one of them sees it. */
export function privilegesOf(me: Person, friend: Person, level: number): SingleIntimatePrivilege[] {
  return ladder.map(({ icon, ...privilege }) => {
    const isReached = level >= privilege.intimateLevel
    const isWaiting =
      isReached && privilege.intimateLevel === REAL_PEOPLE_LEVEL && !(me.realPerson && friend.realPerson)
    return SingleIntimatePrivilege.make({
      ...privilege,
      icon: icon ? `intimacy/${icon}.svg` : '',
      status: isWaiting ? 'WaitComplete' : isReached ? 'Unlocked' : 'Wait',
      ...(isReached && privilege.intimateLevel === GIVEN_MESSAGES_LEVEL && { touch: toPrices(friend) }),
    })
  })
}

/** Opens the prices between the two, which also tell how many free messages are left. */
const toPrices = ({ id }: Person) =>
  IntimatePrivilegeTouch.make({
    icon: 'intimacy/go.svg',
    touchType: 'ChargeRelation',
    touchValue: String(id),
  })
