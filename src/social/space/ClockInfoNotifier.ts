import { Notifier } from '~/core/Notifier'
import { type Latest, latest } from '~/core/signals'
import { log } from '~/platform/log'
import { errorToMessage } from '~/ui/feedback/errors'
import { showToast } from '~/ui/feedback/toast'
import { cpSpaceApi } from './CpSpaceNotifier'
import type { ClockInfoBean } from './spaceModels'

export interface ClockState {
  /** The month that is shown; it stays until the next one has come. */
  readonly clockInfo: ClockInfoBean | null
  /** Of the last load. */
  readonly failed: boolean
}

/** The months of the calendar in which two friends clock in. The month that was asked for last wins. */
export class ClockInfoNotifier extends Notifier<ClockState> {
  readonly #loads: Latest
  readonly #known = new Map<string, ClockInfoBean>()

  constructor(
    private readonly friendId: number,
    /** Ends with the calendar. */
    calendar: AbortSignal,
  ) {
    super({ clockInfo: null, failed: false })
    this.#loads = latest(calendar)
  }

  /** Without a month the service chooses. */
  async loadClockInfo(month?: string): Promise<void> {
    const load = this.#loads.next()
    const known = month && this.#known.get(month)
    if (known) return this.publish({ clockInfo: known, failed: false })
    const { friendId } = this
    try {
      const clockInfo = await cpSpaceApi.fetchCpClockInfo(
        { friendId, ...(month && { month }) },
        { signal: load },
      )
      if (load.aborted) return
      this.#known.set(month ?? clockInfo.clockMonth, clockInfo)
      this.publish({ clockInfo, failed: false })
    } catch (error) {
      if (load.aborted) return
      log.error('查询打卡信息失败: ', error)
      // Without any month the calendar says so itself.
      if (this.state.clockInfo) showToast(`加载失败: ${errorToMessage(error)}`)
      this.patch({ failed: true })
    }
  }
}
