import 'fake-indexeddb/auto'
import { IDBFactory } from 'fake-indexeddb'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { soon } from '~/testing/soon'
import type { Box } from '../../Platform'
import { BoxDatabase } from './BoxDatabase'
import { BrowserBoxes } from './BrowserBoxes'

let small: Map<string, string>
beforeEach(() => {
  small = new Map()
  vi.stubGlobal('indexedDB', new IDBFactory())
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => small.get(key) ?? null,
    setItem: (key: string, value: string) => small.set(key, value),
    removeItem: (key: string) => small.delete(key),
  })
  return () => vi.unstubAllGlobals()
})

const secretKeys = ['session_id']
/** All data that a thief of the database would read. */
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
    const writes = [first, box.put('session_id', 'two'), box.remove('gone'), box.put('session_id', 'three')]
    expect(box.get('session_id')).toBe('three')
    await Promise.all(writes)
    expect((await new BrowserBoxes().open('user', { secretKeys })).get('session_id')).toBe('three')
  })

  it('tell the other windows of the same profile what has been written', async () => {
    const heard: unknown[] = []
    for (const profile of ['', '2'])
      new BrowserBoxes(profile).onWrittenElsewhere('told', (key, value) => heard.push(profile, key, value))
    const boxes = new BrowserBoxes()
    boxes.onWrittenElsewhere('told', () => heard.push('itself'))
    const box = await boxes.open('told', { secretKeys })
    await Promise.all([box.put('session_id', 's'), box.put('nickname', 'Ming')])
    await box.remove('session_id')
    const written = ['session_id', 's', 'nickname', 'Ming', 'session_id', undefined]
    await soon(() => expect(heard.filter((each) => each !== '')).toEqual(written))
    expect(heard).not.toContain('2')
  })

  it('can be read anew after another window has written, where this one has nothing newer', async () => {
    const [here, elsewhere] = await Promise.all(
      [new BrowserBoxes(), new BrowserBoxes()].map((boxes) => boxes.open('user', { secretKeys })),
    )
    await elsewhere?.put('session_id', 'theirs')
    expect([here?.get('session_id'), await here?.readAnew('session_id')]).toEqual([undefined, 'theirs'])
    void here?.put('session_id', 'ours')
    expect(await here?.readAnew('session_id')).toBe('ours')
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
  it('of one value costs no other', async () => {
    const stored = await new BrowserBoxes().open('user', { secretKeys })
    await Promise.all([stored.put('session_id', 's3cret'), stored.put('lock', '2580')])
    const database = new BoxDatabase('app')
    const entry = await database.read('user', 'session_id')
    new Uint8Array(entry!.sealed!.data)[0]! ^= 1
    await database.write('user', { put: [entry!] })

    const box = await new BrowserBoxes().open('user', { secretKeys })
    expect([box.get('session_id'), box.get('lock')]).toEqual([undefined, '2580'])
    await box.put('session_id', 'new')
    expect((await new BrowserBoxes().open('user', { secretKeys })).get('session_id')).toBe('new')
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

describe('a slow or busy disk', () => {
  /** Makes the database open later by so many ms. */
  const delayOpening = (ms: number) => {
    const factory = indexedDB
    const open = (...asked: [string, number]) => {
      const request = {} as { -readonly [K in keyof IDBOpenDBRequest]: IDBOpenDBRequest[K] }
      setTimeout(() => {
        const real = factory.open(...asked)
        real.onsuccess = (event) => {
          request.result = real.result
          request.onsuccess?.call(real, event)
        }
      }, ms)
      return request
    }
    vi.stubGlobal('indexedDB', { open })
  }
  const options = { secretKeys, vitalKeys: ['session_id', 'lock'] }

  it.each([
    ['session_id', 's3cret'],
    ['lock', '2580'],
  ])('is waited for where there is a %s, and nothing of it is lost', async (key, value) => {
    await (await new BrowserBoxes().open('user', options)).put(key, value)
    delayOpening(8000)
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
    const boxes = new BrowserBoxes()
    const [settings, user] = [boxes.open('settings'), boxes.open('user', options)]
    await vi.advanceTimersByTimeAsync(8000)
    vi.useRealTimers()
    expect([(await user).get(key), (await settings).keys(), boxes.durable]).toEqual([value, [], true])
  })

  it('is done without once the login has gone, and what it brings later stays as it was', async () => {
    const before = await new BrowserBoxes().open('user', options)
    await Promise.all([before.put('session_id', 's3cret'), before.put('nickname', 'Ming')])
    await before.remove('session_id')
    const factory = indexedDB
    delayOpening(8000)
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
    const boxes = new BrowserBoxes()
    const opened = boxes.open('user', options)
    await vi.advanceTimersByTimeAsync(5000)
    const box = await opened
    expect([box.keys(), boxes.durable]).toEqual([[], false])
    await vi.advanceTimersByTimeAsync(3000)
    vi.useRealTimers()
    await box.put('nickname', 'Nobody')
    await boxes.delete('user')
    vi.stubGlobal('indexedDB', factory)
    expect((await new BrowserBoxes().open('user', options)).get('nickname')).toBe('Ming')
  })

  it('may lose the connection under a read, which is then done again', async () => {
    await (await new BrowserBoxes().open('user', options)).put('session_id', 's3cret')
    const transaction = vi.spyOn(IDBDatabase.prototype, 'transaction')
    for (const name of ['InvalidStateError', 'TimeoutError'])
      transaction.mockImplementationOnce(() => {
        throw new DOMException('Late', name)
      })
    expect((await new BrowserBoxes().open('user', options)).get('session_id')).toBe('s3cret')
  })
})

it('a page that WebKit keeps for the back key leaves no write unfinished, and makes up for it when it is shown', async () => {
  const page = new EventTarget()
  vi.stubGlobal('navigator', { vendor: 'Apple Computer, Inc.' })
  vi.stubGlobal('addEventListener', page.addEventListener.bind(page))
  const box = await new BrowserBoxes().open('user')
  await box.put('a', 1)
  const leave = (persisted: boolean) =>
    page.dispatchEvent(Object.assign(new Event('pagehide'), { persisted }))
  const { transaction } = IDBDatabase.prototype
  const [abort, close] = [
    vi.spyOn(IDBTransaction.prototype, 'abort'),
    vi.spyOn(IDBDatabase.prototype, 'close'),
  ]
  const aborted: number[] = []
  // The user leaves the page during the write.
  vi.spyOn(IDBDatabase.prototype, 'transaction').mockImplementationOnce(function (
    this: IDBDatabase,
    ...args
  ) {
    queueMicrotask(() => {
      for (const persisted of [false, true]) {
        leave(persisted)
        aborted.push(abort.mock.calls.length)
      }
    })
    return transaction.apply(this, args)
  })

  const written = box.put('a', 2)
  await soon(() => expect(aborted).toEqual([0, 1]))
  await soon(() => expect(close).toHaveBeenCalled())
  expect((await new BoxDatabase('app').read('user', 'a'))?.value).toBe(1)
  page.dispatchEvent(new Event('pageshow'))
  await written
  expect((await new BrowserBoxes().open('user')).get('a')).toBe(2)
})

it.each(['visibilitychange', 'pagehide'])('%s: what is left unsaved waits, but no secret', async (end) => {
  const page = new EventTarget()
  vi.stubGlobal('addEventListener', page.addEventListener.bind(page))
  const box = await new BrowserBoxes().open('user', { secretKeys })
  await Promise.all([box.put('draft', 'See'), box.put('old', 1)])
  // The page is closed while one change is being written and others wait.
  const write = vi.spyOn(BoxDatabase.prototype, 'write').mockReturnValue(new Promise(() => {}))
  void box.put('draft', 'See you')
  await soon(() => expect(write).toHaveBeenCalled())
  void Promise.all([
    box.put('draft', 'See you on Sunday'),
    box.remove('old'),
    box.put('session_id', 's3cret'),
  ])
  page.dispatchEvent(new Event(end))
  write.mockRestore()
  expect([...small.values()].join()).not.toContain('s3cret')

  const read = (from: Box) => ['draft', 'old', 'session_id'].map((key) => from.get(key))
  const next = await new BrowserBoxes().open('user', { secretKeys })
  expect(read(next)).toEqual(['See you on Sunday', undefined, undefined])
  await next.put('other', 1)
  expect(small.has('app.left.user')).toBe(false)
  expect(read(await new BrowserBoxes().open('user', { secretKeys }))).toEqual(read(next))
})

it("a login after the browser's data were cleared under an open page lasts", async () => {
  const box = await new BrowserBoxes().open('user', { secretKeys })
  await box.put('session_id', 'of the first')
  await new BoxDatabase('app').destroy()
  await box.put('session_id', 'of the next')
  expect((await new BrowserBoxes().open('user', { secretKeys })).get('session_id')).toBe('of the next')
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
    const box = await boxes.open('user', { secretKeys, vitalKeys: ['session_id'] })
    await box.put('session_id', 's3cret')
    expect([box.get('session_id'), boxes.durable]).toEqual(['s3cret', false])
    await box.put('nickname', 'Ming')
    expect([keyOr.mock.calls.length, boxes.durable]).toEqual([2, true])
    expect((await new BrowserBoxes().open('user', { secretKeys })).get('session_id')).toBe('s3cret')
  })

  it('a full disk loses nothing in the page, and what was missed is saved later', async () => {
    const boxes = new BrowserBoxes()
    const box = await boxes.open('user', { vitalKeys: ['login'] })
    const full = new DOMException('Full', 'QuotaExceededError')
    const write = vi
      .spyOn(BoxDatabase.prototype, 'write')
      .mockRejectedValueOnce(full)
      .mockRejectedValueOnce(full)
    await box.put('a', 1)
    expect([box.get('a'), boxes.durable], 'all that is vital is stored').toEqual([1, true])
    await box.put('login', 's')
    expect([box.get('login'), boxes.durable]).toEqual(['s', false])
    await box.put('b', 2)
    expect(write).toHaveBeenCalledTimes(3)
    expect(boxes.durable).toBe(true)
    expect((await new BrowserBoxes().open('user')).keys()).toEqual(['a', 'b', 'login'])
  })

  it('a full disk keeps nobody who has logged out', async () => {
    const options = { secretKeys }
    const box = await new BrowserBoxes().open('user', options)
    await box.put('session_id', 'of the first')
    const { write } = BoxDatabase.prototype
    vi.spyOn(BoxDatabase.prototype, 'write').mockImplementation(async function (this: BoxDatabase, ...args) {
      if (args[1].put?.length) throw new DOMException('Full', 'QuotaExceededError')
      return write.apply(this, args)
    })
    void box.put('news', 1)
    await box.remove('session_id')
    await box.put('session_id', 'of the next')
    expect((await new BrowserBoxes().open('user', options)).keys()).toEqual([])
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
