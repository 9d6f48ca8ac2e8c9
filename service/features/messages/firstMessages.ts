import { currentEdition } from '~/core/editions'
import type { Person } from '../../people/Person'
import { OFFICIAL } from '../../people/people'
import { wasHere } from '../../people/presence'
import { acquaintancesOf, demoPeople } from '../../people/relations'
import { type NoticeSender, type Past, perWorld, type World } from '../../world'
import { chargeResident } from '../chat/chatMoney'
import { postsOf } from '../posts/allPosts'
import { praiseOf } from '../posts/praise'

const MINUTE = 60_000
const HOUR = 60 * MINUTE

/** What people wrote before the service started: how long ago, in ms, and their lines. */
const talks: readonly (readonly [ago: number, ...lines: string[]])[] = [
  [2 * MINUTE, '刚下班，路上的晚霞好漂亮', '拍下来了，一会儿发给你看'],
  [17 * MINUTE, '你昨天说的那家面馆，我今天去了！'],
  [48 * MINUTE, '在忙吗？', '没什么事，就是想找你说说话', '忙完记得回我呀[微笑]'],
  [3 * HOUR, '周末有个市集，要不要一起逛逛'],
  [9 * HOUR, '早安，今天降温，出门多穿一件'],
  [27 * HOUR, '那本书我看完了，结局和你猜的一样'],
  [52 * HOUR, '你好呀，看了你的资料，觉得我们应该聊得来'],
  [97 * HOUR, '有空的时候教我拍照吧'],
]

const devices = perWorld(() => new Set<string>())

/**
 * Sends the messages that a demo user had before the service started, once to each device. A message keeps its id, so
 * that no device shows it twice.
 */
export function sendFirstMessages(world: World, me: Person, device: string): void {
  const known = devices(world)
  const visit = `${me.id} ${device}`
  const { im } = world
  if (known.has(visit) || !demoPeople(world).includes(me)) return
  known.add(visit)

  const posts: { ago: number; send(past: Past): void }[] = []
  const friends = acquaintancesOf(world, me, talks.length)
  friends.forEach((friend, i) => {
    const [ago = 0, ...lines] = talks[i] ?? []
    lines.forEach((content, line) => {
      posts.push({
        ago: ago + (lines.length - 1 - line) * MINUTE,
        send: (past) => {
          const ends = { from: friend.id, to: me.id }
          wasHere(friend, past.sentAt ?? world.now())
          im.send({ ...ends, content, presentCash: chargeResident(world, ends), ...past })
        },
      })
    })
  })
  posts.push({
    ago: 31 * HOUR,
    send: (past) =>
      im.send({
        from: OFFICIAL,
        to: me.id,
        content: '平台不会向你索要验证码，也请不要给陌生人转账',
        ...past,
      }),
  })
  for (const [ago, sender, data] of noticesFor(world, me, friends)) {
    posts.push({ ago, send: (past) => im.notice(me.id, sender, data, past) })
  }
  const now = world.now()
  posts.sort((a, b) => b.ago - a.ago)
  for (const [i, { ago, send }] of posts.entries()) send({ sentAt: now - ago, uid: `first-${me.id}-${i}` })
}

/** Lets the official account greet somebody who has just registered. */
export function welcome({ im }: World, newcomer: Person): void {
  const ends = { from: OFFICIAL, to: newcomer.id }
  im.send({ ...ends, content: `${newcomer.nickname}，欢迎你！传几张生活照、写一句签名，别人更容易认识你` })
  im.send({ ...ends, content: '想认识谁，就在首页打个招呼吧。聊天里不要透露验证码，也不要给陌生人转账哦' })
}

function noticesFor(
  world: World,
  me: Person,
  friends: readonly Person[],
): [ago: number, sender: NoticeSender, data: Record<string, unknown>][] {
  const [first, second, third] = friends
  if (!first || !second || !third) return []
  const [post] = postsOf(world, me.id, me.id)
  const notices: ReturnType<typeof noticesFor> = [
    [
      6 * HOUR,
      'systemNoticeSender',
      {
        title: `欢迎来到${currentEdition().name}`,
        subTitle: `欢迎来到${currentEdition().name}`,
        body: `${me.nickname}，完善资料和相册，能更快遇到聊得来的人。平台不会向你索要验证码，请勿向陌生人转账。`,
        icon: '',
        touchType: 'EditMineHomePage',
        touchValue: '',
      },
    ],
    [
      30 * HOUR,
      'friendNoticeSender',
      {
        friendHeadPic: first.headPic,
        friendId: String(first.id),
        friendNickname: first.nickname,
        userId: String(me.id),
        relationChangeType: 'Friend',
        intimateLevel: 3,
        content: `${first.nickname} 和你成了禾友`,
      },
    ],
  ]
  if (post) {
    const comment = '这张拍得真好，是在哪里呀？'
    notices.push(
      [5 * HOUR, 'praiseNoticeSender', praiseOf(world, post, second, 5 * HOUR)],
      [4 * HOUR, 'commentNoticeSender', { ...praiseOf(world, post, third, 4 * HOUR), comment }],
    )
  }
  return notices
}
