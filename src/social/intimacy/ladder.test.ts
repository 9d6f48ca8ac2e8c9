import { expect, test } from 'vitest'
import { ladderOf } from './ladder'
import { SingleIntimatePrivilege } from './PrivateIntimateInfo'

const privileges = [
  [1, 'Finish'],
  [2, 'WaitComplete'],
  [2, 'Unlocked'],
  [5, 'Wait'],
  [6, 'Wait'],
  [7, 'Other'],
].map(([intimateLevel, status]) =>
  SingleIntimatePrivilege.make({
    intimateLevel: Number(intimateLevel),
    status: String(status),
    type: 'Current',
  }),
)

test.each([
  ['below the first', 0, 'next locked locked locked locked locked'],
  ['between two', 4, 'done unfinished current next locked locked'],
  ['on the last', 9, 'done unfinished done locked locked locked'],
])('the ladder %s', (_, level, stages) => {
  const reached = privileges.map((one) => (level === 0 ? { ...one, status: 'Wait' } : one))
  expect(
    ladderOf(reached, level)
      .map(({ stage }) => stage)
      .join(' '),
  ).toBe(stages)
})
