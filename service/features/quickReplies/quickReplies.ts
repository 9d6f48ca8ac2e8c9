import { FastReplyBean, QuickReplyBean } from '~/chat/quickReplies/FastReplyBean'
import { parseInt } from '~/core/json'
import { bodyText } from '../../call'
import { feature } from '../../feature'
import { refuseImproper, refuseLong } from '../safety/safety'
import { greetingTexts, MOST_GREETINGS } from './greetings'

/** What can be sent with one tap: the user's own greetings, and topics to talk about. */
export const quickReplies = feature({
  endpoints: {
    'social/friend/quickReply/list': ({ world, me }) =>
      answer(greetingTexts(world).of(me.id), ['招呼语越特别，收到的回复越多']),
    'social/friend/quickReply/hot': () =>
      answer(topics.map((content, at) => QuickReplyBean.make({ content, replyId: 1001 + at }))),
    'social/friend/quickReply/add': (call) => {
      const content = bodyText(call, 'content').trim()
      refuseImproper(content)
      refuseLong(content, 30)
      greetingTexts(call.world).add(call.me.id, content)
      return null
    },
    'social/friend/quickReply/delete': ({ world, me, body }) => {
      greetingTexts(world).delete(me.id, parseInt(body.replyId))
      return null
    },
  },
  help: () => `Quick replies
  Everybody begins with four: one for ever, one for five more times, one for a last time, and one that is used up.
  They are counted when they are sent, also when somebody types the same text. ${MOST_GREETINGS} are the most.`,
})

const answer = (list: readonly QuickReplyBean[], tipList: readonly string[] = []) =>
  FastReplyBean.write(FastReplyBean.make({ list, tipList, replyNumLimit: MOST_GREETINGS }))

const topics = [
  '如果明天放假，你最想去哪里？',
  '最近有没有单曲循环的歌？',
  '你觉得第一次见面适合做什么？',
  '说一个别人不知道的小习惯吧',
  '火锅和烧烤，只能选一个',
  '小时候的梦想是什么？',
  '养猫还是养狗？',
  '最近一次开怀大笑是因为什么？',
  '推荐一部你看了不止一遍的电影',
  '你是早起的人，还是熬夜的人？',
  '旅行时你是做计划的那个吗？',
  '今天有什么想分享的小事？',
]
