import { ApiError } from '~/net/ApiError'
import { post } from '~/net/endpoint'

const start = post('act/goldexpend/start', undefined, { untoasted: true })

/** Doubles the coins. After a lost answer asks once more, which is safe: the service doubles them only once. */
export async function startDoubling(): Promise<void> {
  await start().catch((error) => {
    if (error instanceof ApiError) throw error
    return start()
  })
}
