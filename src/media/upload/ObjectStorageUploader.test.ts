import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { KeyValueStore } from '~/core/KeyValueStore'
import { isAbort } from '~/core/signals'
import { userScope } from '~/core/userScope'
import { ApiError } from '~/net/ApiError'
import type { ApiRequest } from '~/net/http'
import { type FakePlatform, installFakePlatform } from '~/platform/fake/FakePlatform'
import { errorToMessage } from '~/ui/feedback/errors'
import { deliverRecording } from './deliverRecording'
import { ObjectStorageUploader } from './ObjectStorageUploader'
import { buildObjectKey, objectKeyFromUrl } from './objectKey'

const { api } = vi.hoisted(() => ({ api: vi.fn<(request: ApiRequest) => Promise<unknown>>() }))
vi.mock('~/net/sendApiRequest', () => ({ sendApiRequest: api }))

const policy = JSON.stringify({
  policy: 'p',
  x_oss_signature_version: 'v4',
  x_oss_credential: 'c',
  x_oss_date: 'd',
  signature: 's',
  security_token: 't',
})
/** The storage bucket: called with each request, and gives the answer. */
const bucket =
  vi.fn<
    (url: string, request: { method: string; headers: object; body: FormData | Blob }) => Promise<Response>
  >()
const uploads: BucketRequest[] = []
/** Stands for the browser's `XMLHttpRequest`; `bucket` answers it. */
class BucketRequest {
  readonly upload = { onprogress(_: { loaded: number; total: number }) {} }
  readonly headers: Record<string, string> = {}
  method = ''
  url = ''
  status = 0
  aborted = false
  onload() {}
  onerror() {}
  open(method: string, url: string) {
    Object.assign(this, { method, url })
    uploads.push(this)
  }
  setRequestHeader(name: string, value: string) {
    this.headers[name] = value
  }
  abort() {
    this.aborted = this.status === 0
  }
  send(body: FormData | Blob) {
    const { method, headers } = this
    bucket(this.url, { method, headers, body }).then(
      ({ status }) => {
        this.status = status
        this.onload()
      },
      () => this.onerror(),
    )
  }
}
let phone: FakePlatform
const file = (name: string) => phone.files.create(name, new Blob(['bytes'])).path

async function start(name: 'android' | 'ohos') {
  phone = installFakePlatform({ name, boxes: { user_data: { user_id: 1024 } } })
  KeyValueStore.reset()
  await KeyValueStore.instance()
}

beforeEach(async () => {
  await start('android')
  api.mockReset().mockResolvedValue({ policy })
  bucket.mockReset().mockImplementation(async () => new Response())
  uploads.length = 0
  vi.stubGlobal('XMLHttpRequest', BucketRequest)
})

test.each([
  ['local://1/me.jpg', '.jpg'],
  ['/sd.card/clip.MP4', '.MP4'],
  ['/sd.card/recording', ''],
  ['a.tar.gz', '.gz'],
  ['odd.j pg', ''],
])('the key of %s ends with its extension', (path, extension) => {
  expect(buildObjectKey('user/head', 7, path)).toMatch(
    new RegExp(`^user/head/7/[A-Za-z0-9]{16}${extension.replace('.', '\\.')}$`),
  )
})

test.each([
  ['https://bucket.example/user/head/1/a.jpg?signature=x/y', 'user/head/1/a.jpg'],
  ['https://bucket.example/?signature=x', 'fallback'],
  ['no address', 'fallback'],
])('the key in %s', (url, key) => expect(objectKeyFromUrl(url, 'fallback')).toBe(key))

describe('a batch', () => {
  test('posts each new file under one credential and keeps what is stored already', async () => {
    const stored = 'http://127.0.0.1:8787/cdn/social/post/9/old.jpg'
    const keys = await new ObjectStorageUploader().uploadFiles(
      [stored, file('a.jpg'), file('b.png')],
      'social/post',
    )
    expect(keys).toEqual([
      'social/post/9/old.jpg',
      expect.stringMatching(/^social\/post\/1024\/\w{16}\.jpg$/),
      expect.stringMatching(/^social\/post\/1024\/\w{16}\.png$/),
    ])
    expect(api).toHaveBeenCalledOnce()
    const [url, request] = bucket.mock.calls[0]!
    const form = request.body as FormData
    expect(url).toBe('http://127.0.0.1:8787/bucket/')
    expect([...form.keys()]).toEqual([
      'policy',
      'x-oss-signature-version',
      'x-oss-credential',
      'x-oss-date',
      'x-oss-signature',
      'x-oss-security-token',
      'success_action_status',
      'key',
      'file',
    ])
    expect(form.get('key')).toBe(keys[1])
  })

  test('ends with the first file that fails', async () => {
    bucket.mockResolvedValueOnce(new Response()).mockResolvedValueOnce(new Response(null, { status: 403 }))
    const files = [file('a.jpg'), file('b.jpg'), file('c.jpg')]
    await expect(new ObjectStorageUploader().uploadFiles(files, 'user/report')).rejects.toThrow('403')
    expect(bucket).toHaveBeenCalledTimes(2)
  })

  test.each([
    ['a refusal', () => Promise.reject(new ApiError(1, '今日上传已达上限')), '今日上传已达上限'],
    ['no policy', async () => ({}), '获取OSS签名失败'],
    ['a broken policy', async () => ({ policy: '{' }), '获取OSS签名失败'],
    ['a policy without a signature', async () => ({ policy: '{"policy":"p"}' }), '获取OSS签名失败'],
  ])('without a credential because of %s sends nothing', async (_, answer, words) => {
    api.mockImplementation(answer)
    const uploader = new ObjectStorageUploader()
    await expect(uploader.uploadFiles([file('a.jpg')], 'user/head')).rejects.toThrow(words)
    expect(bucket).not.toHaveBeenCalled()
  })
})

test('tells how much has been sent, by the sizes of the files', async () => {
  const paths = [10, 30].map((size) => phone.files.create('a.jpg', new Blob([new Uint8Array(size)])).path)
  const heard = vi.fn()
  bucket.mockImplementation(async () => {
    uploads.at(-1)?.upload.onprogress({ loaded: 60, total: 120 })
    return new Response()
  })
  await new ObjectStorageUploader().uploadFiles(paths, 'social/post', heard)
  expect(heard.mock.calls).toEqual([[0.125], [0.625]])
})

test('on HarmonyOS each file is put to an address of its own', async () => {
  await start('ohos')
  api.mockImplementation(async ({ body }) => ({
    url: `https://bucket.example/${(body as { fileName: string }).fileName}?signature=x`,
    contentType: 'image/jpeg',
  }))
  const key = await new ObjectStorageUploader().uploadFile(file('a.jpg'), 'user/head')
  expect(key).toMatch(/^user\/head\/1024\/\w{16}\.jpg$/)
  expect(bucket).toHaveBeenCalledWith(
    `https://bucket.example/${key}?signature=x`,
    expect.objectContaining({ method: 'PUT', headers: { 'content-type': 'image/jpeg' } }),
  )
  api.mockResolvedValue({ url: '' })
  await expect(new ObjectStorageUploader().uploadFiles([file('b.jpg')], 'user/head')).rejects.toThrow('为空')
})

test.each([
  ['a missing file', () => 'local://99/gone.jpg', undefined],
  ['a lost connection', () => file('a.jpg'), () => Promise.reject(new TypeError('Failed to fetch'))],
  ['a full bucket', () => file('a.jpg'), async () => new Response(null, { status: 507 })],
])('of one file, after %s, the user reads what the page says', async (_, path, answer) => {
  if (answer) bucket.mockImplementation(answer)
  const upload = new ObjectStorageUploader().uploadFile(path(), 'user/head', '图片上传失败')
  await expect(upload).rejects.toThrow('图片上传失败')
})

describe('a bucket that does not answer', () => {
  beforeEach(() => {
    vi.useFakeTimers()
    bucket.mockReturnValue(new Promise(() => {}))
  })
  afterEach(() => void vi.useRealTimers())

  test('ends the upload once nothing has moved for 20 s, and the next one goes through', async () => {
    const ended = vi.fn()
    const uploading = new ObjectStorageUploader().uploadFiles([file('a.jpg')], 'user/report').catch(ended)
    for (let slow = 0; slow < 5; slow++) {
      await vi.advanceTimersByTimeAsync(15_000)
      uploads[0]?.upload.onprogress({ loaded: slow, total: 100 })
    }
    await vi.advanceTimersByTimeAsync(19_000)
    expect(ended).not.toHaveBeenCalled()
    await vi.advanceTimersByTimeAsync(1000)
    await uploading
    expect(errorToMessage(ended.mock.lastCall?.[0])).toBe('请求超时，请稍后重试')
    expect(uploads[0]?.aborted).toBe(true)

    bucket.mockResolvedValue(new Response())
    expect(await new ObjectStorageUploader().uploadFile(file('a.jpg'), 'user/report')).toMatch(/^user/)
  })

  test('may go on with a phone that has held up the app in the background', async () => {
    const ended = vi.fn()
    void new ObjectStorageUploader().uploadFile(file('a.jpg'), 'user/report').catch(ended)
    await vi.advanceTimersByTimeAsync(5000)
    // What is overdue when the app goes on happens once.
    const { clock } = setTimeout as unknown as { clock: { jump(ms: number): void } }
    clock.jump(60_000)
    await vi.advanceTimersByTimeAsync(10_000)
    expect(ended).not.toHaveBeenCalled()
  })

  test.each([
    ['a photo', 400_000, 59_000],
    ['a film', 60_000_000, 79_000],
  ])('may still be getting %s that has left the app', async (_, total, ms) => {
    const ended = vi.fn()
    void new ObjectStorageUploader().uploadFile(file('a.jpg'), 'user/report').catch(ended)
    await vi.advanceTimersByTimeAsync(0)
    uploads[0]?.upload.onprogress({ loaded: total, total })
    await vi.advanceTimersByTimeAsync(ms)
    expect(ended).not.toHaveBeenCalled()
    await vi.advanceTimersByTimeAsync(2000)
    expect(ended).toHaveBeenCalledOnce()
  })

  test('is not waited for after a logout', async () => {
    const uploading = new ObjectStorageUploader().uploadFile(file('a.jpg'), 'user/head').catch(isAbort)
    await vi.advanceTimersByTimeAsync(0)
    userScope.end()
    expect(await uploading).toBe(true)
    expect(uploads[0]?.aborted).toBe(true)
  })
})

test.each([
  ['delivered', async () => {}, true],
  ['not taken', () => Promise.reject(new Error('busy')), false],
])('a recording that was %s is deleted', async (_, send, delivered) => {
  const path = file('speech.m4a')
  expect(await deliverRecording(path, send)).toBe(delivered)
  expect(phone.files.exists(path)).toBe(false)
})

test('a recording that could not be uploaded is deleted unsent', async () => {
  const path = file('speech.m4a')
  const send = vi.fn()
  bucket.mockRejectedValue(new TypeError('Failed to fetch'))
  expect(await deliverRecording(path, send)).toBe(false)
  expect(send).not.toHaveBeenCalled()
  expect(phone.files.exists(path)).toBe(false)
})
