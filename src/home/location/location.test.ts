import { beforeEach, expect, test, vi } from 'vitest'
import { teenagerModeState } from '~/core/appState'
import { KeyValueStore } from '~/core/KeyValueStore'
import { moments } from '~/core/moments'
import { userTokenProvider } from '~/core/session'
import { userScope } from '~/core/userScope'
import { type Answer, after, never } from '~/platform/fake/FakeChannels'
import {
  type FakePlatform,
  type FakePlatformOptions,
  installFakePlatform,
} from '~/platform/fake/FakePlatform'
import { soon } from '~/testing/soon'
import { nearbyListProvider } from '../lists/homeLists'
import { nearbyLocationStatusProvider } from '../lists/NearbyListNotifier'
import { locationService } from './LocationService'
import { decideLocation, type LocationFacts, type LocationMoment, type LocationStep } from './locationRules'
import { NearbyLocationGate } from './NearbyLocationGate'

const requests = vi.hoisted(() => [] as { path: string; body: Record<string, unknown> }[])
const answers = vi.hoisted(() => ({ agree: true, fail: false }))
vi.mock('~/net/sendApiRequest', () => ({
  sendApiRequest: async (request: (typeof requests)[number]) => {
    requests.push(request)
    if (answers.fail) throw new Error('lost')
    return { list: [{ userId: requests.length }], hasMore: true, offset: requests.length }
  },
}))
vi.mock('~/ui/dialogs/showConfirmDialog', () => ({ showConfirmDialog: async () => answers.agree }))
vi.mock('~/ui/permissions/showPermissionNotice', () => ({ showPermissionNotice: () => () => {} }))

const shanghai = { latitude: 31.23, longitude: 121.47, province: '上海市', district: null }
const sentTo = (path: string) => requests.filter((request) => request.path === path).map(({ body }) => body)
const nearby = () => sentTo('social/friend/home/nearbyV2')

let phone: FakePlatform
async function start(options: FakePlatformOptions = {}): Promise<NearbyLocationGate> {
  phone = installFakePlatform({
    channels: { native_location: { getLocation: shanghai, checkPermission: true } },
    ...options,
    boxes: { user_data: { session_id: 's', ...options.boxes?.user_data } },
  })
  KeyValueStore.reset()
  await KeyValueStore.instance()
  userTokenProvider.set('s')
  return new NearbyLocationGate(new AbortController().signal)
}
beforeEach(() => {
  userScope.end()
  requests.length = 0
  Object.assign(answers, { agree: true, fail: false })
})

const facts: LocationFacts = {
  ohos: false,
  firstVisit: false,
  fromStore: false,
  allowed: false,
  refusedForGood: false,
  serviceOn: true,
  state: 'normal',
}
test.each<[LocationMoment, Partial<LocationFacts>, LocationStep]>([
  ['firstShown', { ohos: true, allowed: true }, 'fetch'],
  ['firstShown', { ohos: true, firstVisit: true }, 'firstTimeDenied'],
  ['firstShown', { firstVisit: true }, 'explainAndAsk'],
  ['firstShown', { firstVisit: true, fromStore: true }, 'firstTimeDenied'],
  ['firstShown', { allowed: true }, 'fetch'],
  ['firstShown', {}, 'firstTimeDenied'],
  ['bannerTapped', { ohos: true, state: 'serviceDisabled' }, 'fetchAsking'],
  ['bannerTapped', {}, 'nothing'],
  ['bannerTapped', { state: 'permissionDenied', refusedForGood: true }, 'openAppSettings'],
  ['bannerTapped', { state: 'permissionDenied' }, 'ask'],
  ['bannerTapped', { state: 'firstTimeDenied' }, 'ask'],
  ['bannerTapped', { state: 'serviceDisabled' }, 'ask'],
  ['bannerTapped', { state: 'serviceDisabled', allowed: true }, 'fetchAsking'],
  ['bannerTapped', { state: 'serviceDisabled', allowed: true, serviceOn: false }, 'openLocationSettings'],
  ['backFromSettings', { ohos: true }, 'nothing'],
  ['backFromSettings', {}, 'permissionDenied'],
  ['backFromSettings', { allowed: true, serviceOn: false }, 'serviceDisabled'],
  ['backFromSettings', { allowed: true }, 'fetchAsking'],
])('%s, %j: %s', (moment, known, step) => {
  expect(decideLocation(moment, { ...facts, ...known })).toBe(step)
})

test('an app that is locked for a child does not look where it is', async () => {
  await start()
  const lock = (enabled: boolean) => teenagerModeState().set({ enabled, page: 'teenagerPage' })
  lock(true)
  expect([await locationService().getCurrentLocation(), phone.channels.calls]).toEqual([null, []])
  lock(false)
  expect(await locationService().getCurrentLocation()).toMatchObject({ province: '上海市' })
})

test('requests share one that is as strong; the first position of a login is reported', async () => {
  await start()
  const service = locationService()
  const [one, two, three] = await Promise.all([
    service.getCurrentLocation(),
    service.getCurrentLocation(),
    service.getCurrentLocation('userTriggered'),
  ])
  expect([two, three]).toEqual([one, one])
  expect(phone.channels.calls.map(({ args }) => (args as { promptMode: string }).promptMode)).toEqual([
    'silent',
    'userTriggered',
  ])
  await service.getCurrentLocation()
  const report = { lat: '31.23', lng: '121.47', province: '上海市', city: '', district: '' }
  expect(sentTo('user/acct/data/saveLocation')).toEqual([report])

  userScope.end()
  await locationService().getCurrentLocation()
  expect(sentTo('user/acct/data/saveLocation')).toHaveLength(2)
})

test('HarmonyOS gives coordinates of another system; a failure is no position', async () => {
  await start({ name: 'ohos' })
  expect((await locationService().getCurrentLocation())?.latitude).toBeCloseTo(31.228, 3)
  phone.channels.answer('native_location', 'getLocation', () => Promise.reject(new Error('off')))
  expect(await locationService().getCurrentLocation()).toBeNull()
  expect(locationService().cachedFix).not.toBeNull()
})

test('the first visit explains, asks and loads with the position', async () => {
  const gate = await start({ permissions: { location: 'denied' } })
  phone.permissions.answers.location = 'limited'
  await gate.onNearbyFirstShown()
  expect(nearby().at(-1)).toEqual({
    offset: 0,
    lat: 31.23,
    lng: 121.47,
    province: '上海市',
    hasPosition: 'True',
  })
  expect([nearbyLocationStatusProvider().state, KeyValueStore.current.readBool('check_location')]).toEqual([
    'normal',
    false,
  ])
})

test('whoever allows a position that does not come keeps the people who are shown', async () => {
  const gate = await start({ permissions: { location: 'denied' } })
  phone.permissions.answers.location = 'granted'
  phone.channels.answer('native_location', 'getLocation', () => null)
  await gate.onNearbyFirstShown()
  expect([nearbyLocationStatusProvider().state, nearby()]).toEqual([
    'serviceDisabled',
    [{ offset: 0, hasPosition: 'False' }],
  ])
})

test('the first visit of somebody who has allowed it already loads once, with the position', async () => {
  const gate = await start()
  await gate.onNearbyFirstShown()
  expect(nearby().map(({ hasPosition }) => hasPosition)).toEqual(['True'])
})

test('people are shown although the phone does not tell about its permissions', async () => {
  const gate = await start()
  phone.permissions.status = () => Promise.reject(new Error('no answer'))
  await gate.onNearbyFirstShown()
  expect([nearbyLocationStatusProvider().state, nearby()]).toEqual([
    'serviceDisabled',
    [{ offset: 0, hasPosition: 'False' }],
  ])
})

test('a refusal loads without a position; settings help when it was for good', async () => {
  const gate = await start({ permissions: { location: 'permanentlyDenied' } })
  answers.agree = false
  await gate.onNearbyFirstShown()
  expect([nearbyLocationStatusProvider().state, phone.permissions.requested]).toEqual([
    'permissionDenied',
    [],
  ])
  // The people who were loaded behind the question stay: the list is loaded once.
  expect(nearby()).toEqual([{ offset: 0, hasPosition: 'False' }])

  await gate.onLocationBannerTap()
  expect(phone.permissions.settingsOpened).toBe(1)
  // A browser's hint about its settings is closed before they are opened.
  await gate.recheckAfterSettings()
  expect(nearbyLocationStatusProvider().state).toBe('permissionDenied')
  phone.permissions.table.location = 'granted'
  await gate.recheckAfterSettings()
  expect([nearbyLocationStatusProvider().state, nearby().at(-1)?.hasPosition]).toEqual(['normal', 'True'])
  const asked = nearby().length
  await gate.recheckAfterSettings()
  expect(nearby()).toHaveLength(asked)
})

test('whoever taps the banner learns when the settings cannot be opened', async () => {
  const gate = await start({ permissions: { location: 'permanentlyDenied' } })
  answers.agree = false
  await gate.onNearbyFirstShown()
  const lost = new TypeError('Failed to fetch dynamically imported module')
  phone.permissions.openAppSettings = () => Promise.reject(lost)
  await expect(gate.onLocationBannerTap()).rejects.toBe(lost)
})

const visitedBefore = { boxes: { user_data: { check_location: false } } }

test('a position that comes late replaces nobody whom the user has seen; the next refresh has it', async () => {
  vi.useFakeTimers()
  const gate = await start(visitedBefore)
  phone.channels.answer('native_location', 'getLocation', after(5000, shanghai))
  const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)
  const positions = () => nearby().map(({ hasPosition }) => hasPosition)
  void gate.onNearbyFirstShown()
  await pass(2600)
  expect(positions()).toEqual(['False'])
  await pass(10_000)
  expect([positions(), nearbyLocationStatusProvider().state]).toEqual([['False'], 'normal'])
  void nearbyListProvider().loadMore()
  await pass(10)
  void nearbyListProvider().refresh()
  await pass(10)
  expect(positions()).toEqual(['False', 'False', 'True'])
  vi.useRealTimers()
})

test.each([
  ['sees the people around them, however long the phone looks for it', () => {}, ['False', 'True']],
  ['keeps those whom they look through meanwhile', () => nearbyListProvider().scrolled(900), ['False']],
])('whoever allows the position %s', async (_what, happen, loads) => {
  vi.useFakeTimers()
  const gate = await start({ ...visitedBefore, permissions: { location: 'denied' } })
  phone.channels.answer('native_location', 'getLocation', after(5000, shanghai))
  await gate.onNearbyFirstShown()
  phone.permissions.answers.location = 'granted'
  nearbyListProvider().scrolled(120)
  void gate.onLocationBannerTap()
  await vi.advanceTimersByTimeAsync(3000)
  happen()
  await vi.advanceTimersByTimeAsync(2000)
  const positions = () => nearby().map(({ hasPosition }) => hasPosition)
  expect(positions()).toEqual(loads)
  for (const offset of [500, 20, 0]) nearbyListProvider().scrolled(offset)
  await vi.advanceTimersByTimeAsync(0)
  expect(positions()).toEqual(['False', 'True'])
  vi.useRealTimers()
})

test('whoever scrolls up without a network after the start asks for nobody: they would read of a failure', async () => {
  const last_people = JSON.stringify({ list: [{ userId: 8 }], hasMore: true })
  const gate = await start({ boxes: { user_data: { check_location: false, last_people } } })
  answers.fail = true
  await gate.onNearbyFirstShown()
  const before = nearby().length
  for (const offset of [500, 0]) nearbyListProvider().scrolled(offset)
  await soon(() => expect(nearbyListProvider().state.isBusy).toBe(false))
  expect([nearbyListProvider().state.items.length, nearby().length]).toEqual([1, before])
})

test('whoever travels and pulls the list sees the people there', async () => {
  vi.useFakeTimers()
  const gate = await start(visitedBefore)
  await gate.onNearbyFirstShown()
  const answer = (method: string, given: Answer) => phone.channels.answer('native_location', method, given)
  const pull = async (ms = 10) => {
    const before = nearby().length
    void nearbyListProvider().refresh()
    await vi.advanceTimersByTimeAsync(ms)
    return nearby().slice(before)
  }
  const pullLater = () => {
    vi.advanceTimersByTime(5 * 60_000)
    return pull()
  }
  const at = (latitude: number) => [expect.objectContaining({ lat: latitude })]
  answer('getLocation', { latitude: 30.57, longitude: 104.07 })
  expect(await pull()).toEqual(at(31.23))
  expect(await pullLater()).toEqual(at(30.57))

  answers.fail = true
  answer('getLocation', { latitude: 39.9, longitude: 116.4 })
  expect(await pullLater()).toEqual(at(39.9))
  answers.fail = false
  // Those who are still in sight go on as they began.
  void nearbyListProvider().loadMore()
  await vi.advanceTimersByTimeAsync(10)
  expect(nearby().at(-1)).toMatchObject({ lat: 30.57 })
  answer('getLocation', { latitude: 30.57, longitude: 104.07 })
  expect(await pullLater()).toEqual(at(30.57))

  // After a long pause they see them too, unless they scroll before: then those in sight go on as they began.
  const renew = async (scrolls: boolean) => {
    vi.advanceTimersByTime(5 * 60_000)
    void nearbyListProvider().renew()
    if (scrolls) nearbyListProvider().scrolled()
    await vi.advanceTimersByTimeAsync(10)
    void nearbyListProvider().loadMore()
    await vi.advanceTimersByTimeAsync(10)
    return nearby().at(-1)
  }
  answer('getLocation', { latitude: 39.9, longitude: 116.4 })
  expect(await renew(true)).toMatchObject({ lat: 30.57 })
  expect(await renew(false)).toMatchObject({ lat: 39.9 })
  answer('getLocation', { latitude: 30.57, longitude: 104.07 })
  expect(await pullLater()).toEqual(at(30.57))

  // In a tunnel the old position serves, after no longer than the first load waits.
  answer('getLocation', null)
  expect(await pullLater()).toEqual(at(30.57))
  answer('getLocation', never)
  expect(await pull(2400)).toEqual([])
  await vi.advanceTimersByTimeAsync(200)
  expect(nearby().at(-1)).toEqual(at(30.57)[0])

  await vi.advanceTimersByTimeAsync(20_000)
  answer('getLocation', { latitude: 22.54, longitude: 114.06 })
  expect(await pull()).toEqual(at(22.54))
  // The user forbids it in the phone's settings.
  answer('getLocation', null)
  answer('checkPermission', false)
  expect(await pull()).toEqual([{ offset: 0, hasPosition: 'False' }])
  expect(nearbyLocationStatusProvider().state).toBe('serviceDisabled')
  vi.useRealTimers()
})

test('without a position no refresh waits longer than the first', async () => {
  vi.useFakeTimers()
  const gate = await start(visitedBefore)
  phone.channels.answer('native_location', 'getLocation', never)
  const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms)
  void gate.onNearbyFirstShown()
  await pass(20_000)
  void nearbyListProvider().refresh()
  await pass(2600)
  expect([nearby().length, nearbyLocationStatusProvider().state]).toEqual([2, 'serviceDisabled'])
  vi.useRealTimers()
})

test('the people of the last run are replaced once when the network comes back, however often it does', async () => {
  vi.useFakeTimers()
  await (await start(visitedBefore)).onNearbyFirstShown()
  userScope.end()
  answers.fail = true
  await nearbyListProvider().load('initial')
  answers.fail = false
  requests.length = 0
  phone.channels.answer('native_location', 'getLocation', never)
  for (const _ of 'two') void moments.networkBack.run()
  await vi.advanceTimersByTimeAsync(10_000)
  expect(nearby()).toHaveLength(1)
  vi.useRealTimers()
})
