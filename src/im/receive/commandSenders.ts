import type { ServerEventKind } from '../events/serverEventKinds'
import { isServiceNumber } from '../serviceAccounts'
import { isAiRobotUserId, myUserId } from '../userIds'

interface Rule {
  /** Whether the rule is about this sender; null is an account without a number. */
  isFrom(sender: number | null): boolean
  readonly may: 'everything' | readonly ServerEventKind[]
}

/**
 * The rules for who may send which command. Commands ban users, end calls, tell of gifts and of coins, and any account
 * can send a message that looks like a command.
 */
const rules: readonly Rule[] = [
  { isFrom: isServiceNumber, may: 'everything' },
  // What concerns two users, such as a call, the service sends to each of them in their own name.
  { isFrom: (sender) => sender === myUserId(), may: 'everything' },
  // The service also sends commands in the name of AI companions, but only those that concern companions.
  {
    isFrom: (sender) => isAiRobotUserId(String(sender)),
    may: ['AIRobotReplyAudio', 'RebateGift', 'RedPacket'],
  },
]

/** Whether this sender may send the command; an empty code is a command that is no event. */
export function maySendCommand(sender: number | null, code: string): boolean {
  return rules.some(
    ({ isFrom, may }) => isFrom(sender) && (may === 'everything' || may.some((kind) => kind === code)),
  )
}
