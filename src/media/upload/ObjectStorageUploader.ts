import { currentEdition } from '~/core/editions'
import { readStoredUserId } from '~/core/KeyValueStore'
import { userScope } from '~/core/userScope'
import { isOhos, platform } from '~/platform/current'
import { log } from '~/platform/log'
import { buildObjectKey, type ObjectDirectory, objectKeyFromUrl } from './objectKey'
import { type FileRequest, sendFile } from './sendFile'
import { type OssPostCredential, uploadApi } from './uploadApi'

/**
 * Puts local files into the service's object storage and gives their keys, which requests carry in place of
 * the files. What is in the storage already, given by its address, just gives its key.
 */
export class ObjectStorageUploader {
  readonly #signal: AbortSignal

  /** The upload ends with the signal, and always with the login. */
  constructor(signal?: AbortSignal) {
    this.#signal = signal ? AbortSignal.any([signal, userScope.signal]) : userScope.signal
  }

  /** Null when anything fails: the caller tells the user in its own words. */
  async uploadFile(path: string, directory: ObjectDirectory): Promise<string | null> {
    try {
      const [key] = await this.uploadFiles([path], directory)
      return key || null
    } catch {
      return null
    }
  }

  /** All keys in the order of the files, or the failure of the first file that could not be stored. */
  async uploadFiles(paths: readonly string[], directory: ObjectDirectory): Promise<string[]> {
    try {
      const send = isOhos() ? this.#putFile : await this.#postWithCredential()
      const keys: string[] = []
      for (const path of paths) keys.push(storedKey(path) ?? (await send(path, directory)))
      return keys
    } catch (error) {
      log.error('文件上传失败: ', error)
      throw error
    }
  }

  /** One credential serves all files of a batch. */
  async #postWithCredential() {
    let credential: OssPostCredential
    try {
      credential = await uploadApi.fetchPostCredential(this.#signal)
    } catch (cause) {
      this.#signal.throwIfAborted()
      throw new Error('获取OSS签名失败', { cause })
    }
    return (path: string, directory: ObjectDirectory) => this.#postFile(path, directory, credential)
  }

  async #postFile(path: string, directory: ObjectDirectory, credential: OssPostCredential): Promise<string> {
    const key = newKey(directory, path)
    const form = new FormData()
    form.append('policy', credential.policy)
    form.append('x-oss-signature-version', credential.signatureVersion)
    form.append('x-oss-credential', credential.credential)
    form.append('x-oss-date', credential.date)
    form.append('x-oss-signature', credential.signature)
    form.append('x-oss-security-token', credential.securityToken)
    form.append('success_action_status', '200')
    form.append('key', key)
    // The bucket ignores every field after the file.
    form.append('file', await readFile(path), path.slice(path.lastIndexOf('/') + 1))
    await this.#transfer(currentEdition().urls.bucket, { method: 'POST', body: form })
    return key
  }

  readonly #putFile = async (path: string, directory: ObjectDirectory): Promise<string> => {
    const key = newKey(directory, path)
    const { url, contentType } = await uploadApi.presign({ fileName: key }, { signal: this.#signal })
    if (url === '') throw new Error('OSS 预签名 URL 为空')
    const body = await readFile(path)
    await this.#transfer(url, { method: 'PUT', body, headers: { 'content-type': contentType } })
    return objectKeyFromUrl(url, key)
  }

  async #transfer(url: string, request: FileRequest): Promise<void> {
    const status = await sendFile(url, request, this.#signal)
    if (status < 200 || status > 299) throw new Error(`文件上传失败 (${status})`)
  }
}

const newKey = (directory: ObjectDirectory, path: string) =>
  buildObjectKey(directory, readStoredUserId() ?? 0, path)

function storedKey(address: string): string | null {
  const { uploads } = currentEdition().urls
  return address.startsWith(uploads) ? address.slice(uploads.length) : null
}

async function readFile(path: string): Promise<Blob> {
  const file = await platform.files.read(path)
  if (!file) throw new Error('文件不存在')
  return file
}
