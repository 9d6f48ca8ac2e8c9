import { ApiError } from '~/net/ApiError'
import { post } from '~/net/endpoint'

const start = post('act/goldexpend/start', undefined, { untoasted: true })

/** Doubles the coins. When the answer is lost it asks once more: the service pays once. */
export async function startDoubling(): Promise<void> {
  await start().catch((error) => {
    if (error instanceof ApiError) throw error
    return start()
  })
}
