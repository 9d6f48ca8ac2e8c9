import { CODE, refuse } from '../../call'
import type { Person } from '../../people/Person'
import type { World } from '../../world'

/**
 * Takes a sum from what a user has earned, in fen, and gives whether it did. `seen` is what their page has shown as
 * earned. False means that the request is a repetition, whose first answer was lost: it takes nothing twice, and
 * deserves the same answer.
 */
export function spendEarnings(
  { ledger }: World,
  { id }: Person,
  { title, sum, seen }: { title: string; sum: number; seen: number },
): boolean {
  const cash = ledger.cashOf(id)
  const last = ledger.linesOf(id).findLast((line) => line.cash !== 0)
  if (last?.title === title && last.cash === -sum && cash === seen - sum) return false
  if (cash !== seen) throw refuse(CODE.badRequest, '收益有变化，请确认后再试')
  ledger.add(id, title, { cash: -sum })
  return true
}
