import { timeText } from '../../dates'
import { demoPeople, relations } from '../../people/relations'
import { perWorld, type World } from '../../world'

export interface Report {
  readonly id: number
  readonly authorId: number
  readonly targetId: number
  readonly type: string
  readonly detail: string
  readonly pics: readonly string[]
  /** When the report was filed, in the form that the app shows. */
  readonly time: string
  /** The id of the coins that the author gets back; 0 when no coins are given back. */
  readonly recoverId: number
  status: 'Wait' | 'Processing' | 'Done' | 'Revoked'
  effect: 'Enable' | 'Disable'
}
type NewReport = Pick<Report, 'authorId' | 'targetId' | 'type' | 'detail' | 'pics'>

const PROCESSING_MS = 8000
const DAY = 24 * 3_600_000

class FiledReports {
  #all: Report[] = []

  constructor(private readonly world: World) {}

  /** The reports that a user has filed, the latest first. `against` gives those about a user. */
  by = (userId: number) => this.#all.filter(({ authorId }) => authorId === userId)
  against = (userId: number) =>
    this.#all.filter(({ targetId, status }) => targetId === userId && status !== 'Revoked')

  file(report: NewReport, fixed: Partial<Report> = {}, daysAgo = 0): void {
    const time = timeText(this.world.now() - daysAgo * DAY).slice(0, 16)
    const filed: Report = {
      ...{ id: 9001 + this.#all.length, time },
      ...{ recoverId: 0, status: 'Wait', effect: 'Disable', ...report, ...fixed },
    }
    this.#all = [filed, ...this.#all]
    if (fixed.status) return
    const process = () => {
      if (filed.status === 'Wait') filed.status = 'Processing'
    }
    setTimeout(process, PROCESSING_MS).unref()
  }

  revoke(report: Report): void {
    report.status = 'Revoked'
  }
}

/** All reports. Demo users begin with some that they have filed, and with one about themselves. */
export const filedReports = perWorld((world) => {
  const all = new FiledReports(world)
  for (const { id } of demoPeople(world)) {
    const [first, second, third] = relations(world).friendsOf(id).slice(-3)
    const report = (targetId = 0, type = '', detail = '') => ({
      authorId: id,
      targetId,
      type,
      detail,
      pics: [],
    })
    const done = { status: 'Done' } as const
    all.file(report(first?.id, '广告营销', '一直发同样的推广链接'), { ...done, effect: 'Disable' }, 21)
    all.file(
      report(second?.id, '诈骗钱财', '说有内部消息，让我先转钱'),
      { ...done, effect: 'Enable', recoverId: 31 },
      9,
    )
    all.file(report(third?.id, '资料虚假', '照片和视频里不是同一个人'), { status: 'Processing' }, 1)
    const fromFriend = { ...report(id, '骚扰辱骂', '晚上一直发消息，影响休息'), authorId: first?.id ?? 0 }
    all.file(fromFriend, { status: 'Processing' }, 2)
  }
  return all
})
