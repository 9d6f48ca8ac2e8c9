import { Notifier } from '~/core/Notifier'
import { latest } from '~/core/signals'
import { log } from '~/platform/log'
import { buildLocationOptions, type LocationOption, type Place, type Position } from './LocationOption'

interface PlaceSearch {
  readonly options: readonly LocationOption[]
  readonly loading: boolean
  /** The keyword that the options fit; empty for places nearby. */
  readonly keyword: string
}

/** The list of places in the sheet, which the user can search. */
export class PlaceSearchNotifier extends Notifier<PlaceSearch> {
  readonly #searches

  constructor(
    private readonly around: Position,
    private readonly chosen: Place | null,
    sheet: AbortSignal,
  ) {
    super({ options: [], loading: true, keyword: '' })
    this.#searches = latest(sheet)
  }

  /** Searches for places. The last search counts, even when an earlier one is answered later. */
  async search(text: string): Promise<void> {
    const search = this.#searches.next()
    const keyword = text.trim()
    this.patch({ loading: true })
    log(`添加位置开始刷新搜索列表: keyword=${keyword}`)
    const options = await buildLocationOptions(this.around, keyword, this.chosen)
    if (search.aborted) return
    this.patch({ options, keyword, loading: false })
    log(`添加位置搜索结果刷新完成: keyword=${keyword}, count=${options.length}`)
  }
}
