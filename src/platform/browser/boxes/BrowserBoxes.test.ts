import 'fake-indexeddb/auto'
import { IDBFactory } from 'fake-indexeddb'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { soon } from '~/testing/soon'
import { BoxDatabase } from './BoxDatabase'
import { BrowserBoxes } from './BrowserBoxes'

beforeEach(() => {
  vi.stubGlobal('indexedDB', new IDBFactory())
  return () => vi.unstubAllGlobals()
})

const secretKeys = ['session_id']
/** Everything that a thief of the database would read. */
const onDisk = async () =>
  (await new BoxDatabase('app').readAll('user'))
    .flatMap((entry) => [
      entry.key,
      JSON.stringify(entry.value),
      entry.sealed && Buffer.from(entry.sealed.data).toString(),
    ])
    .join(' ')

describe('boxes in the database', () => {
  it('keep every kind of value over a restart, per box and per profile', async () => {
    const box = await new BrowserBoxes().open('user', { secretKeys })
    const values = {
      session_id: 's3cret',
      user_id: 7,
      real: 1.5,
      flag: false,
      list: ['a', { b: null }],
      empty: '',
    }
    await Promise.all(Object.entries(values).map(([key, value]) => box.put(key, value)))
    const again = await new BrowserBoxes().open('user', { secretKeys })
    expect(Object.fromEntries(again.keys().map((key) => [key, again.get(key)]))).toEqual(values)
    expect((await new BrowserBoxes().open('settings')).keys()).toEqual([])
    expect((await new BrowserBoxes('2').open('user')).keys()).toEqual([])
  })

  it('hide secrets on the disk, and only there', async () => {
    const box = await new BrowserBoxes().open('user', { secretKeys })
    await Promise.all([box.put('session_id', 's3cret'), box.put('nickname', 'Ming')])
    expect(box.get('session_id')).toBe('s3cret')
    expect(await onDisk()).toContain('Ming')
    expect(await onDisk()).not.toContain('s3cret')
  })

  it('keep the order of quick writes, and answer at once', async () => {
    const box = await new BrowserBoxes().open('user', { secretKeys })
    const first = box.put('session_id', 'one')
    await Promise.resolve()
    const writes = [
      first,
      box.put('session_id', 'two'),
      box.remove('gone'),
      box.clear(),
      box.put('session_id', 'three'),
    ]
    expect(box.get('session_id')).toBe('three')
    await Promise.all(writes)
    expect((await new BrowserBoxes().open('user', { secretKeys })).get('session_id')).toBe('three')
  })

  it('tell the other windows of the same profile what has been written', async () => {
    const heard: unknown[] = []
    for (const profile of ['', '2'])
      new BrowserBoxes(profile).onWrittenElsewhere('user', 'session_id', (value) =>
        heard.push(profile, value),
      )
    const boxes = new BrowserBoxes()
    boxes.onWrittenElsewhere('user', 'session_id', () => heard.push('itself'))
    const box = await boxes.open('user', { secretKeys })
    await Promise.all([box.put('session_id', 's'), box.put('nickname', 'Ming')])
    await box.remove('session_id')
    await soon(() => expect(heard).toEqual(['', 's', '', undefined]))
  })

  it('are one box for all who open it, and are empty after a deletion', async () => {
    const boxes = new BrowserBoxes()
    const box = await boxes.open('user')
    void box.put('a', 1)
    expect((await boxes.open('user')).get('a')).toBe(1)
    await boxes.delete('user')
    await box.put('late', 1)
    expect((await boxes.open('user')).keys()).toEqual([])
    expect((await new BrowserBoxes().open('user')).keys()).toEqual([])
  })
})

describe('damage', () => {
  it('fails the open until the box is deleted', async () => {
    await (await new BrowserBoxes().open('user', { secretKeys })).put('session_id', 's3cret')
    const database = new BoxDatabase('app')
    const [entry] = await database.readAll('user')
    new Uint8Array(entry!.sealed!.data)[0]! ^= 1
    await database.write('user', { clear: false, put: [entry!], remove: [] })

    const boxes = new BrowserBoxes()
    await expect(boxes.open('user', { secretKeys })).rejects.toThrow()
    await boxes.delete('user')
    const box = await boxes.open('user', { secretKeys })
    await box.put('session_id', 'new')
    expect((await new BrowserBoxes().open('user', { secretKeys })).get('session_id')).toBe('new')
    expect(boxes.durable).toBe(true)
  })

  it('of the whole database ends in a new one', async () => {
    const factory = new IDBFactory()
    const open = factory.open.bind(factory)
    let broken = true
    factory.open = (...args) => {
      if (broken) throw new DOMException('Internal error', 'UnknownError')
      return open(...args)
    }
    factory.deleteDatabase = new Proxy(factory.deleteDatabase.bind(factory), {
      apply: (target, _, args: [string]) => {
        broken = false
        return target(...args)
      },
    })
    vi.stubGlobal('indexedDB', factory)
    const boxes = new BrowserBoxes()
    await expect(boxes.open('user')).rejects.toThrow()
    await boxes.delete('user')
    await (await boxes.open('user')).put('a', 1)
    expect(boxes.durable).toBe(true)
  })
})

describe('without storage', () => {
  it('a private window works in memory and says so', async () => {
    vi.stubGlobal('indexedDB', undefined)
    const boxes = new BrowserBoxes()
    const box = await boxes.open('user', { secretKeys })
    expect(boxes.durable).toBe(false)
    await box.put('session_id', 's')
    expect((await boxes.open('user')).get('session_id')).toBe('s')
  })

  it.each<[string, () => unknown]>([
    [
      'forbids the mere look',
      () => {
        throw new DOMException('Forbidden', 'SecurityError')
      },
    ],
    ['never answers', () => ({ open: () => ({}) })],
  ])('a database that %s is done without', async (_, indexedDB) => {
    vi.useFakeTimers()
    vi.stubGlobal('indexedDB', undefined)
    Object.defineProperty(globalThis, 'indexedDB', { get: indexedDB, configurable: true })
    const boxes = new BrowserBoxes()
    const opened = boxes.open('user', { secretKeys })
    await vi.runAllTimersAsync()
    vi.useRealTimers()
    await (await opened).put('session_id', 's')
    expect([(await boxes.open('user')).get('session_id'), boxes.durable]).toEqual(['s', false])
  })

  it('a disk that was full from the start keeps the login once there is room', async () => {
    const keyOr = vi
      .spyOn(BoxDatabase.prototype, 'keyOr')
      .mockRejectedValueOnce(new DOMException('Full', 'QuotaExceededError'))
    const boxes = new BrowserBoxes()
    const box = await boxes.open('user', { secretKeys })
    await box.put('session_id', 's3cret')
    expect([box.get('session_id'), boxes.durable]).toEqual(['s3cret', false])
    await box.put('nickname', 'Ming')
    expect([keyOr.mock.calls.length, boxes.durable]).toEqual([2, true])
    expect((await new BrowserBoxes().open('user', { secretKeys })).get('session_id')).toBe('s3cret')
  })

  it('a full disk loses nothing in the page, and what was missed is saved later', async () => {
    const boxes = new BrowserBoxes()
    const box = await boxes.open('user')
    const write = vi
      .spyOn(BoxDatabase.prototype, 'write')
      .mockRejectedValueOnce(new DOMException('Full', 'QuotaExceededError'))
    await box.put('a', 1)
    expect([box.get('a'), boxes.durable]).toEqual([1, false])
    await box.put('b', 2)
    expect(write).toHaveBeenCalledTimes(2)
    expect(boxes.durable).toBe(true)
    expect((await new BrowserBoxes().open('user')).keys()).toEqual(['a', 'b'])
  })

  it('a write that is still under way is not a lost one', async () => {
    const boxes = new BrowserBoxes()
    const box = await boxes.open('device')
    let durable: boolean | null = null
    vi.spyOn(BoxDatabase.prototype, 'write').mockImplementationOnce(async () => {
      durable = boxes.durable
    })
    await box.put('id', 'a')
    expect(durable).toBe(true)
  })

  it('a browser without ciphers never puts a secret on the disk', async () => {
    vi.stubGlobal('crypto', {})
    const boxes = new BrowserBoxes()
    const box = await boxes.open('user', { secretKeys })
    await Promise.all([box.put('session_id', 's3cret'), box.put('nickname', 'Ming')])
    expect([box.get('session_id'), boxes.durable]).toEqual(['s3cret', false])
    expect(await onDisk()).not.toContain('s3cret')
  })
})
