import type { ServerEventKind } from '../events/serverEventKinds'
import { isServiceNumber } from '../serviceAccounts'
import { isAiRobotUserId, myUserId } from '../userIds'

interface Rule {
  /** `sender` is null for an account without a number. */
  isFrom(sender: number | null): boolean
  readonly may: 'everything' | readonly ServerEventKind[]
}

/**
 * Who may send which command. Commands ban users, end calls, tell of gifts and of coins, and any account can send a
 * message that looks like one.
 */
const rules: readonly Rule[] = [
  { isFrom: isServiceNumber, may: 'everything' },
  // The service tells each user in that user's own name of what concerns two of them, such as a call.
  { isFrom: (sender) => sender === myUserId(), may: 'everything' },
  // The service speaks through AI companions, but only of what companions do.
  {
    isFrom: (sender) => isAiRobotUserId(String(sender)),
    may: ['AIRobotReplyAudio', 'RebateGift', 'RedPacket'],
  },
]

/** An empty code stands for a command that is no event. */
export function maySendCommand(sender: number | null, code: string): boolean {
  return rules.some(
    ({ isFrom, may }) => isFrom(sender) && (may === 'everything' || may.some((kind) => kind === code)),
  )
}
