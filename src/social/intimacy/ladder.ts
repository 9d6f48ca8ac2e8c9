import type { SingleIntimatePrivilege } from './PrivateIntimateInfo'

type Place = 'Current' | 'Next' | ''

/** How a step looks: it depends on whether the two have reached it, and have used what it gives. */
export type Stage = 'current' | 'next' | 'done' | 'unfinished' | 'locked'

export interface Step {
  readonly privilege: SingleIntimatePrivilege
  readonly place: Place
  readonly stage: Stage
}

/** Gives a step for each privilege, in the service's order. The last step that the two have reached is current. */
export function ladderOf(privileges: readonly SingleIntimatePrivilege[], level: number): readonly Step[] {
  const current = currentStep(privileges, level)
  return privileges.map((privilege, at) => {
    const place = at === current ? 'Current' : at === current + 1 ? 'Next' : ''
    return { privilege, place, stage: stageOf(privilege.status, place) }
  })
}

export const currentStep = (privileges: readonly SingleIntimatePrivilege[], level: number): number =>
  privileges.findLastIndex(({ intimateLevel }) => intimateLevel <= level)

function stageOf(status: string, place: Place): Stage {
  if (status === 'Wait') return place === 'Next' ? 'next' : 'locked'
  if (!['WaitComplete', 'Unlocked', 'Finish'].includes(status)) return 'locked'
  if (place === 'Current') return 'current'
  return status === 'WaitComplete' ? 'unfinished' : 'done'
}
