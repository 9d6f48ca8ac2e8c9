import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import { ObjectStorageUploader } from './ObjectStorageUploader'

/**
 * Uploads a recording and passes its key to `send`, unless the signal aborts before. Then deletes the recording in any
 * case. Gives whether all steps have succeeded.
 */
export async function deliverRecording(
  path: string,
  send: (key: string) => Promise<unknown>,
  signal?: AbortSignal,
): Promise<boolean> {
  try {
    const key = await new ObjectStorageUploader(signal).uploadFile(path, 'user/message')
    if (signal?.aborted) return false
    log(`语音上传成功: ${key}`)
    await send(key)
    return true
  } catch (error) {
    log.error('停止录音并上传失败: ', error)
    return false
  } finally {
    void platform.files.delete(path).catch(() => {})
  }
}
