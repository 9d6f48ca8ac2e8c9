import 'fake-indexeddb/auto'
import { afterEach, expect, test, vi } from 'vitest'
import type { BrowserLifecycle } from '../BrowserLifecycle'
import { BrowserFiles } from './BrowserFiles'

afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

const start = (profile?: string) => new BrowserFiles({} as BrowserLifecycle, profile)
const text = async (files: BrowserFiles, path: string) => (await files.read(path))?.text()

test('after a restart a kept file is still the one that its handle names, whatever has been made since', async () => {
  const before = start()
  const old = before.create('image.png', new Blob(['old']))
  const unkept = before.create('image.png', new Blob(['unkept']))
  await before.keep(old.path)

  const files = start()
  const made = [1, 2, 3].map((n) => files.create('image.png', new Blob([`new ${n}`])))
  expect(await text(files, old.path)).toBe('old')
  expect(await text(files, made[0]!.path)).toBe('new 1')
  expect(files.url(old.path)).toMatch(/^blob:/)
  expect(await files.read(unkept.path)).toBeNull()

  await files.delete(old.path)
  expect(await text(start(), old.path)).toBeUndefined()
})

test('a file that another window has kept can be read, also when this window was opened before', async () => {
  const [one, other] = [start(), start()]
  await other.restore()
  const { path } = one.create('a.jpg', new Blob(['abc']))
  await one.keep(path)
  expect(await text(other, path)).toBe('abc')
  const address = other.url(path)
  await other.read('local://unknown')
  expect(other.url(path)).toBe(address)
})

test('emptying the cache spares what is kept, also by an earlier run', async () => {
  const before = start()
  const [draft, seen] = ['draft', 'seen'].map((name) => before.create(`${name}.jpg`, new Blob([name])).path)
  await before.keep(draft!)
  await before.clearCache()
  expect([await text(before, draft!), await text(before, seen!)]).toEqual(['draft', undefined])

  const files = start()
  await files.restore()
  await files.clearCache()
  expect([await text(files, draft!), await text(start(), draft!)]).toEqual(['draft', 'draft'])
})

test('a file is kept for a year, for its own profile', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const files = start()
  const { path } = files.create('a.jpg', new Blob(['abc']))
  await files.keep(path)
  expect(await text(start('2'), path)).toBeUndefined()
  vi.setSystemTime(Date.now() + 365 * 24 * 3_600_000 - 1000)
  expect(await text(start(), path)).toBe('abc')
  vi.setSystemTime(Date.now() + 2000)
  expect(await text(start(), path)).toBeUndefined()
})

test('a file is kept where the browser stores no blobs, as in private windows of WebKit', async () => {
  const put = IDBObjectStore.prototype.put
  vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(function (this: IDBObjectStore, row) {
    if (Object.values(row.value).some((part) => part instanceof Blob))
      throw new DOMException('BlobURLs are not yet supported.', 'DataCloneError')
    return put.call(this, row)
  })
  const files = start()
  const { path } = files.create('a.jpg', new Blob(['abc'], { type: 'image/jpeg' }))
  await files.keep(path)
  const kept = await start().read(path)
  expect([kept?.type, await kept?.text()]).toEqual(['image/jpeg', 'abc'])
})
