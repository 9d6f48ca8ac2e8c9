import { parseBool } from '~/core/json'
import { post } from '~/net/endpoint'
import { IM_OK } from '~/platform/im'
import { log } from '~/platform/log'
import { tellFailure } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { ChatInviteBean, UNSENT_INVITE } from '../messageTypes/inviteMessages'
import { ImMessageSender } from './ImMessageSender'

const requestInvite = post('social/friend/chat/invite', ChatInviteBean).takes<{
  inviteType: string
  friendId: number
  fromType?: string
}>()

/**
 * Invites somebody to a call, a verification, a game …; the service decides whether they are told. Gives "known" when
 * they have been invited before, and "failed" after telling the user that the invitation wasn't sent.
 */
export async function sendInviteMessage(
  inviteType: string,
  friendId: number,
  fromType = '',
): Promise<'sent' | 'known' | 'failed'> {
  const question = { inviteType, friendId, ...(fromType && { fromType }) }
  const answer = await requestInvite(question).catch((error) => tellFailure(error))
  if (!answer) return 'failed'
  if (parseBool(answer.readOnly)) return 'known'
  const invite = { ...answer, inviteType }
  const code = await new ImMessageSender(String(friendId)).sendByType('MessageInvite', invite)
  if (code === IM_OK) return 'sent'
  log(`发送邀请消息失败: code=${code}`)
  showToast(UNSENT_INVITE)
  return 'failed'
}
