import { DISPLAY } from '../models/ChatMessage'
import { parseSegments } from '../models/parseSegments'
import { TplBean } from '../models/TplBean'
import { ChatCallRecordBean } from './callRecordMessage'
import { ExpressionAnimationBean, SingleInternetMeme } from './expressionMessages'
import { SpecialParams } from './giftMessage'
import { ChatInviteBean, RedPackageRainInviteBean } from './inviteMessages'
import { ChatImageBean, ChatVoiceBean } from './mediaMessages'
import type { ContentToSend, MessageTypeName } from './messageTypes'
import { ChatSystemBean, FriendNoticeBean, SingleActionInMessage } from './noticeMessages'
import { MsgDynamicBean } from './postMessage'
import { AIChatTipsBean, IntimateTouchBean, RedPacketReminder } from './serviceMessages'

const { peer, notice, card } = DISPLAY
const action = SingleActionInMessage.make({ nickname: '阿楠', comment: '好看' })
const invite = ChatInviteBean.make({ inviteType: 'VideoCall', content: '视频吗', touchText: '去视频' })

/**
 * An example of each type: a content, the place where its receiver sees it, and the new line in the receiver's list, if
 * any.
 */
export const samples: { [Name in MessageTypeName]: [ContentToSend<Name>, number, string | null] } = {
  Text: ['早安', peer, '早安'],
  Pic: [ChatImageBean.make({ remoteUrl: 'a.jpg', thumbnailUrl: 'small' }), peer, '[图片]'],
  Audio: [ChatVoiceBean.make({ remoteUrl: 'a.mp3', duration: 3 }), peer, '[语音]'],
  AIVoiceText: [ChatVoiceBean.make({ duration: 3, content: '你好呀' }), peer, null],
  Gift: [
    {
      ...{ giftId: 3, giftName: '玫瑰', giftPic: 'rose.png', count: 9, price: 90, prodType: 'Gift' },
      specialParams: SpecialParams.make({ webpUrl: 'rose.webp' }),
    },
    peer,
    '[赠送礼物]',
  ],
  Expression_Animation: [ExpressionAnimationBean.make({ name: '[骰子]', result: '4' }), peer, '[骰子]'],
  Expression_Image: [SingleInternetMeme.make({ memeId: '5', url: 'cat.gif' }), peer, '[动画表情]'],
  PhoneRecord: [ChatCallRecordBean.make({ callType: 'Video', duration: 65 }), peer, '[视频通话]'],
  MessageInvite: [invite, peer, '视频吗'],
  FamilyInvite: [invite, peer, '[家族邀请]'],
  RedPacketRainInvite: [RedPackageRainInviteBean.make({ activityId: '6' }), peer, '[红包雨邀请]'],
  Dynamic: [MsgDynamicBean.make({ dynamicId: '7', content: '海边' }), card, '[动态]'],
  SendRoom: ['来玩', peer, '[传送门]'],
  SystemMessage: [parseSegments(TplBean.make({ textTpl: '去认证' })), notice, null],
  IntimateAttention: [IntimateTouchBean.make({ content: '亲密度 +5' }), notice, null],
  RedPacket: [RedPacketReminder.make({ content: '红包来了' }), notice, '红包来了'],
  RecallMessage: ['对方撤回了一条消息', notice, null],
  AIChatTips: [AIChatTipsBean.make({ title: '试试这样回', tips1: '在吗' }), card, null],
  Welcome: ['欢迎你', peer, '欢迎你'],
  JoinFamily: ['我来了', peer, '我来了'],
  SystemNotice: [ChatSystemBean.make({ title: '公告' }), peer, '公告'],
  FriendNotice: [FriendNoticeBean.make({ friendId: '8' }), peer, '[好友通知]'],
  PraiseNotice: [action, peer, '[点赞通知]'],
  CommentNotice: [action, peer, '[评论通知]'],
  ErrorMessage: ['[未知消息]', peer, null],
}
