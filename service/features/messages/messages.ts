import { ChatInviteBean } from '~/im/messageTypes/inviteMessages'
import { ChatHomeInfo, TopActInfo, TopActSubInfo } from '~/im/models/ChatHomeInfo'
import { ChatUser } from '~/im/models/ChatUser'
import { TplBean } from '~/im/models/TplBean'
import { bodyText, CODE, refuse } from '../../call'
import { feature } from '../../feature'
import { svg } from '../../files'
import { chatUserOf } from '../../people/chatUser'
import { chatPeerOf } from '../../people/friendOf'
import type { Person } from '../../people/Person'
import { relations } from '../../people/relations'
import type { World } from '../../world'
import { callLogs } from '../calls/callLogs'
import { visitInfoOf } from '../visitors/visitInfo'
import { openTasks } from '../welfare/rewards'
import { drawHelperPicture } from './helperPicture'

/** The message tab: what stands above the conversations, and who the people in them are. */
export const messages = feature({
  endpoints: {
    'social/friend/chat/home': ({ world, me }) => {
      const visitInfo = visitInfoOf(world, me)
      return ChatHomeInfo.write(
        ChatHomeInfo.make({
          onlineStatus: 'Online',
          vip: me.vip,
          callMark: callLogs(world).missed.has(me.id),
          intimateOnline: relations(world)
            .friendsOf(me.id)
            .some(({ id }) => {
              const friend = world.person(id)
              return friend !== null && world.isOnline(friend)
            }),
          visitCnt: visitInfo?.visitCnt ?? 0,
          visitInfo,
          actReceiveMessages: helpersFor(world, me),
        }),
      )
    },

    'social/friend/chat/userInfo': (call) =>
      ChatUser.write(chatUserOf(call.world, chatPeerOf(call), call.me)),

    'social/friend/chat/invite': (call) => {
      const invite = invites[bodyText(call, 'inviteType')]
      if (!invite) throw refuse(CODE.badRequest, '暂不支持这种邀请')
      // The service has no game: the page of an activity stands in for one.
      const game = `${call.origin}web/party.html?game=T`
      return ChatInviteBean.write(
        ChatInviteBean.make({
          readOnly: 'False',
          inviteType: bodyText(call, 'inviteType'),
          touchValue: invite.touchType === 'Game' ? game : String(call.me.id),
          ...invite,
        }),
      )
    },
  },
  files: { 'cdn/helper/': ({ name }) => svg(drawHelperPicture(name)) },
})

const tip = (textTpl: string, coins: string) =>
  TplBean.make({
    textTpl,
    textParams: { coins },
    textStyles: JSON.stringify([{ el: '${coins}', styleType: 'basic', color: '#FE4335' }]),
  })

/** The tips above the conversations: what still brings the user something. */
function helpersFor(world: World, me: Person): TopActInfo[] {
  const tasks = openTasks(world, me)
  const helpers = [
    tasks.length > 0 &&
      TopActInfo.make({
        type: 'RBHEALPER_TEXT',
        title: '任务中心',
        iconUrl: 'helper/tasks.svg',
        touchType: 'TaskCenter',
        receiveMessages: tasks.map(({ name, coins }) =>
          TopActSubInfo.make({ title: name, tipsInfo: tip('完成可得${coins}', `${coins}金币`) }),
        ),
      }),
    !me.realPerson &&
      TopActInfo.make({
        type: 'PBBANK_TEXT',
        title: '认证中心',
        iconUrl: 'helper/real.svg',
        touchType: 'AuthCenter',
        tipsInfo: tip('完成真人认证，回复率提升${coins}', '3倍'),
      }),
  ]
  return helpers.filter((helper) => helper !== false)
}

const invites: Readonly<Record<string, Partial<ChatInviteBean>>> = {
  VideoCall: { title: '视频邀请', content: '想和你视频聊聊天', touchText: '去视频', touchType: 'VideoCall' },
  VoiceCall: { title: '语音邀请', content: '想听听你的声音', touchText: '去通话', touchType: 'VoiceCall' },
  RealHead: { title: '真人认证', content: '邀请你完成真人认证', touchText: '去认证', touchType: 'RealHead' },
  RealName: { title: '实名认证', content: '邀请你完成实名认证', touchText: '去认证', touchType: 'RealName' },
  Game: { title: '游戏邀请', content: '一起玩个小游戏吧', touchText: '去看看', touchType: 'Game' },
  AdGift: { title: '礼物邀请', content: '想收到你送的小礼物', touchText: '送礼物', touchType: 'AdGift' },
}
