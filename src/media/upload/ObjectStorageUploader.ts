import { currentEdition } from '~/core/editions'
import { readStoredUserId } from '~/core/KeyValueStore'
import { userScope } from '~/core/userScope'
import { ApiError } from '~/net/ApiError'
import { TransportError } from '~/net/TransportError'
import { isOhos, platform } from '~/platform/current'
import { log } from '~/platform/log'
import { buildObjectKey, type ObjectDirectory, objectKeyFromUrl } from './objectKey'
import { type FileRequest, sendFile } from './sendFile'
import { type OssPostCredential, uploadApi } from './uploadApi'

/**
 * Uploads local files to the service's object storage and gives their keys, which requests carry in place of the files.
 * For the address of a file that is stored already, just gives its key.
 */
export class ObjectStorageUploader {
  readonly #signal: AbortSignal

  /** The upload ends when the signal aborts, and always at a logout. */
  constructor(signal?: AbortSignal) {
    this.#signal = signal ? AbortSignal.any([signal, userScope.signal]) : userScope.signal
  }

  /** Uploads a file and gives its key. Rejects with the service's refusal, or else with `failed`, for the user to read. */
  async uploadFile(path: string, directory: ObjectDirectory, failed = '文件上传失败'): Promise<string> {
    const [key] = await this.uploadFiles([path], directory).catch((cause) => {
      this.#signal.throwIfAborted()
      throw cause instanceof ApiError ? cause : new Error(failed, { cause })
    })
    return key ?? ''
  }

  /**
   * Uploads files and gives their keys in the same order. Rejects with the failure of the first file that can't be
   * stored. `onProgress` gets the part that is sent, from 0 to 1.
   */
  async uploadFiles(
    paths: readonly string[],
    directory: ObjectDirectory,
    onProgress?: (part: number) => void,
  ): Promise<string[]> {
    try {
      const send = isOhos() ? this.#putFile : await this.#postWithCredential()
      const progressOf = onProgress && (await byTheirSizes(paths, onProgress))
      const keys: string[] = []
      for (const path of paths)
        keys.push(storedKey(path) ?? (await send(path, directory, progressOf?.(path))))
      return keys
    } catch (error) {
      log.error('文件上传失败: ', error)
      throw error
    }
  }

  /** Fetches a credential, and gives a function that uploads files with it. */
  async #postWithCredential() {
    let credential: OssPostCredential
    try {
      credential = await uploadApi.fetchPostCredential(this.#signal)
    } catch (cause) {
      this.#signal.throwIfAborted()
      // The user reads why the service refuses, or of the network.
      if (cause instanceof ApiError || (cause instanceof TransportError && cause.kind !== 'unknown'))
        throw cause
      throw new Error('获取OSS签名失败', { cause })
    }
    return (path: string, directory: ObjectDirectory, onProgress?: Progress) =>
      this.#postFile(path, directory, credential, onProgress)
  }

  async #postFile(
    path: string,
    directory: ObjectDirectory,
    credential: OssPostCredential,
    onProgress?: Progress,
  ): Promise<string> {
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
    await this.#transfer(currentEdition().urls.bucket, { method: 'POST', body: form, onProgress })
    return key
  }

  readonly #putFile = async (
    path: string,
    directory: ObjectDirectory,
    onProgress?: Progress,
  ): Promise<string> => {
    const key = newKey(directory, path)
    const { url, contentType } = await uploadApi.presign({ fileName: key }, { signal: this.#signal })
    if (url === '') throw new Error('OSS 预签名 URL 为空')
    const body = await readFile(path)
    const headers = { 'content-type': contentType }
    await this.#transfer(url, { method: 'PUT', body, headers, onProgress })
    return objectKeyFromUrl(url, key)
  }

  async #transfer(url: string, request: FileRequest): Promise<void> {
    const status = await sendFile(url, request, this.#signal)
    if (status < 200 || status > 299) throw new Error(`文件上传失败 (${status})`)
  }
}

type Progress = (part: number) => void

/** Joins the progress of files that are sent one after the other. Each file counts by its size. */
async function byTheirSizes(paths: readonly string[], onProgress: Progress) {
  const files = await Promise.all(paths.map((path) => platform.files.read(path)))
  const sizes = files.map((file) => file?.size ?? 0)
  const sum = (count: number) => sizes.slice(0, count).reduce((total, size) => total + size, 0)
  return (path: string): Progress => {
    const at = paths.indexOf(path)
    return (part) => onProgress((sum(at) + part * (sizes[at] ?? 0)) / Math.max(1, sum(sizes.length)))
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
