import { Notifier } from '~/core/Notifier'
import { latest } from '~/core/signals'
import { post } from '~/net/endpoint'
import { tellFailure } from '~/ui/feedback/errors'
import { runWithLoadingDialog } from '~/ui/feedback/loading'
import { TaskHomeInfo } from './TaskHomeInfo'

const getTaskHome = post('user/task/homeV2', TaskHomeInfo)

interface TaskHomeState {
  readonly data: TaskHomeInfo | null
  /** True until the first load has ended. */
  readonly isLoading: boolean
  /** The error of the last load; null unless it has failed. */
  readonly error: unknown
}

/** The user's tasks, for the page that shows them. */
export class TaskHomeNotifier extends Notifier<TaskHomeState> {
  readonly #loads

  constructor(private readonly page: AbortSignal) {
    super({ data: null, isLoading: true, error: null })
    this.#loads = latest(page)
  }

  /** Loads the tasks behind a loading dialog, and tells the user of a failure. */
  async load(): Promise<void> {
    const load = () => this.#load((error) => tellFailure(error, '加载失败: '))
    await runWithLoadingDialog('加载中...', load, this.page)
  }

  /** Loads the tasks again while the old ones stay in sight, to see which are done. */
  refresh(): Promise<void> {
    return this.#load(() => {})
  }

  async #load(failed: (error: unknown) => void): Promise<void> {
    const signal = this.#loads.next()
    try {
      const data = await getTaskHome({}, { signal })
      if (!signal.aborted) this.publish({ data, isLoading: false, error: null })
    } catch (error) {
      if (signal.aborted) return
      failed(error)
      this.patch({ isLoading: false, error })
    }
  }
}
