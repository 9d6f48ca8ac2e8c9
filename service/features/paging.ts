import { parseInt } from '~/core/json'
import type { Call } from '../feature'

const PAGE = 20

/** What of a list a request asks for, from its "offset" on. */
export function pageOf<T>({ body }: Call, all: readonly T[]) {
  const offset = Math.max(0, parseInt(body.offset))
  return { items: all.slice(offset, offset + PAGE), offset, hasMore: all.length > offset + PAGE }
}
