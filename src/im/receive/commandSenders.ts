import { currentCall } from '~/core/appState'
import { type ServerEventKind, serverEventKinds } from '../events/serverEventKinds'
import { isServiceNumber } from '../serviceAccounts'
import { isAiRobotUserId, myUserId } from '../userIds'

export interface CommandEvent {
  readonly code: string
  /** Of the call that it speaks of; 0 for none. */
  readonly callId: number
}

interface Rule {
  /** `sender` is null for an account without a number. */
  isFrom(sender: number | null, event: CommandEvent): boolean
  readonly may: 'everything' | readonly ServerEventKind[]
}

/**
 * Who may send which command. Commands ban users, open pages and write in the user's name, and any account can
 * send a message that looks like one.
 */
const rules: readonly Rule[] = [
  { isFrom: isServiceNumber, may: 'everything' },
  // What concerns two users, such as a call, the service tells each of them in his own name.
  { isFrom: (sender) => sender === myUserId(), may: 'everything' },
  // The service speaks through AI companions, but only of what companions do.
  {
    isFrom: (sender) => isAiRobotUserId(String(sender)),
    may: ['AIRobotReplyAudio', 'RebateGift', 'RedPacket'],
  },
  // Who is in a call may end it. Anybody else could ring, listen or hang up for others.
  {
    isFrom: (sender, { callId }) =>
      currentCall.state?.partnerId === sender && currentCall.state.callId === callId,
    may: serverEventKinds.filter((kind) => kind.startsWith('NetCall')),
  },
  // The same goes for the news of gifts, which are shown over a call.
  {
    isFrom: (sender) => sender !== null && currentCall.state?.partnerId === sender,
    may: ['SendGift', 'SendGiftStream', 'Gift', 'ANIMATION'],
  },
]

/** Whether what an account tells comes from the service itself. */
export const speaksForService = (sender: number | null): boolean =>
  isServiceNumber(sender) || sender === myUserId() || isAiRobotUserId(String(sender))

/** An empty code stands for a command that is no event. */
export function maySendCommand(sender: number | null, event: CommandEvent): boolean {
  return rules.some(
    ({ isFrom, may }) =>
      isFrom(sender, event) && (may === 'everything' || may.some((kind) => kind === event.code)),
  )
}
