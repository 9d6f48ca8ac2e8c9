import { AsyncNotifier } from '~/core/AsyncNotifier'
import { type Endpoint, post } from '~/net/endpoint'
import { PagedListNotifier } from '~/ui/lists/PagedListNotifier'
import {
  AnniversaryBean,
  ClockInfoBean,
  CpInfoBean,
  type CpMoments,
  CpMomentsResponse,
  CpTaskBean,
} from './spaceModels'

interface Friend {
  friendId: number
}

export const cpSpaceApi = {
  fetchCpInfo: post('social/friend/cp/info', CpInfoBean).takes<Friend>(),
  fetchCpTasks: post('social/friend/cp/task', CpTaskBean).takes<Friend>(),
  fetchCpAnniversaries: post('social/friend/cp/anniversary', AnniversaryBean).takes<Friend>(),
  fetchCpClockInfo: post('social/friend/cp/clockInfo', ClockInfoBean).takes<Friend & { month?: string }>(),
  fetchCpMoments: post('social/friend/cp/moments', CpMomentsResponse).takes<Friend & { lastId?: number }>(),
}

/** The data of the space that the user shares with a friend. Each part is loaded when its tab is first shown. */
export class CpSpaceNotifier {
  readonly info: AsyncNotifier<CpInfoBean>
  readonly tasks: AsyncNotifier<CpTaskBean>
  readonly anniversaries: AsyncNotifier<AnniversaryBean>
  readonly moments: PagedListNotifier<CpMoments>

  constructor(
    readonly friendId: number,
    /** Aborts when the sheet closes. */
    sheet: AbortSignal,
  ) {
    const info = new AsyncNotifier((signal) => cpSpaceApi.fetchCpInfo({ friendId }, { signal }), sheet)
    this.info = info
    const partOf = <T>(fetch: Endpoint<T, Friend>) =>
      new AsyncNotifier((signal) => {
        // Trying a failed tab again also loads the header, if that is missing.
        void info.loadIfNeeded()
        return fetch({ friendId }, { signal })
      }, sheet)
    this.tasks = partOf(cpSpaceApi.fetchCpTasks)
    this.anniversaries = partOf(cpSpaceApi.fetchCpAnniversaries)
    this.moments = new PagedListNotifier<CpMoments>({
      signal: sheet,
      identity: ({ momentId }) => momentId,
      async fetch(lastId) {
        void info.loadIfNeeded()
        const request = { friendId, ...(lastId > 0 && { lastId }) }
        const { list, hasMore } = await cpSpaceApi.fetchCpMoments(request, { signal: sheet })
        return { items: list, hasMore, next: list.at(-1)?.momentId ?? lastId }
      },
    })
  }
}
