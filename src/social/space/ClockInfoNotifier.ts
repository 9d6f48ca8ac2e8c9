import { Notifier } from '~/core/Notifier'
import { type Latest, latest } from '~/core/signals'
import { log } from '~/platform/log'
import { tellFailure } from '~/ui/feedback/errors'
import { cpSpaceApi } from './CpSpaceNotifier'
import type { ClockInfoBean } from './spaceModels'

export interface ClockState {
  /** The shown month; it stays until the next month is loaded. */
  readonly clockInfo: ClockInfoBean | null
  /** The error of the last load; null unless it has failed. */
  readonly error: unknown
}

/** The months of the calendar in which two friends clock in. Shows the month that was asked for last. */
export class ClockInfoNotifier extends Notifier<ClockState> {
  readonly #loads: Latest
  readonly #known = new Map<string, ClockInfoBean>()

  constructor(
    private readonly friendId: number,
    /** Aborts when the calendar closes. */
    calendar: AbortSignal,
  ) {
    super({ clockInfo: null, error: null })
    this.#loads = latest(calendar)
  }

  /** Shows a month, and loads it if needed. Without `month` the service chooses one. */
  async loadClockInfo(month?: string): Promise<void> {
    const load = this.#loads.next()
    const known = month && this.#known.get(month)
    if (known) return this.publish({ clockInfo: known, error: null })
    const { friendId } = this
    try {
      const clockInfo = await cpSpaceApi.fetchCpClockInfo(
        { friendId, ...(month && { month }) },
        { signal: load },
      )
      if (load.aborted) return
      this.#known.set(month ?? clockInfo.clockMonth, clockInfo)
      this.publish({ clockInfo, error: null })
    } catch (error) {
      if (load.aborted) return
      log.error('查询打卡信息失败: ', error)
      // As long as there is no month to show, the calendar itself tells of the failure.
      if (this.state.clockInfo) tellFailure(error, '加载失败: ')
      this.patch({ error })
    }
  }
}
