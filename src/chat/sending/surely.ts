import { sleepOrNetwork } from '~/core/sleepOrNetwork'
import { ObjectStorageUploader } from '~/media/upload/ObjectStorageUploader'
import { TransportError } from '~/net/TransportError'

/** The pause between two tries, which ends sooner when the network is back. */
const AGAIN_MS = 1000

/**
 * Uploads the file of a message and gives its key; null after a failure. An upload does no harm twice: when the
 * connection is lost, new tries begin for so many ms.
 */
export async function uploadSurely(path: string, ms: number, signal: AbortSignal): Promise<string | null> {
  let end = 0
  while (true) {
    try {
      const [key] = await new ObjectStorageUploader().uploadFiles([path], 'user/message')
      return key || null
    } catch (error) {
      end ||= performance.now() + ms
      if (!(error instanceof TransportError) || performance.now() >= end) return null
      await sleepOrNetwork(AGAIN_MS, signal)
    }
  }
}
