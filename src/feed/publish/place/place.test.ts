import { beforeEach, expect, test, vi } from 'vitest'
import { userScope } from '~/core/userScope'
import { type Answer, after } from '~/platform/fake/FakeChannels'
import { type FakePlatform, installFakePlatform } from '~/platform/fake/FakePlatform'
import { soon } from '~/testing/soon'
import { PublishFormNotifier } from '../PublishFormNotifier'
import { requestOf } from '../submitPost'
import { buildLocationOptions, type Place } from './LocationOption'
import { PlaceSearchNotifier } from './PlaceSearchNotifier'
import { pickLocation } from './pickLocation'
import { cityOf } from './reverseGeocodeCity'

const sheet = vi.hoisted(() => ({ show: vi.fn() }))
vi.mock('./LocationSheet', () => ({ showLocationSheet: sheet.show }))
vi.mock('~/ui/permissions/showPermissionNotice', () => ({ showPermissionNotice: () => () => {} }))
const geocode = vi.hoisted(() => ({ text: '' }))
vi.mock('~/net/fetchText', () => ({ fetchText: async () => ({ status: 200, text: geocode.text }) }))

const here = { latitude: 31.2, longitude: 121.4 }
const there = { latitude: 30.1, longitude: 120.1 }
const cafe: Place = { location: '转角咖啡馆', city: '杭州市', position: there }
const page = new AbortController().signal

let phone: FakePlatform
const start = (channel: Record<string, Answer> = {}, permission: 'granted' | 'denied' = 'granted') => {
  phone = installFakePlatform({
    permissions: { location: permission },
    channels: { native_location: { getLocation: { ...here, city: '上海市' }, ...channel } },
  })
}
beforeEach(() => {
  userScope.end()
  start()
  sheet.show.mockReset()
  geocode.text = ''
})

const poi = (title: string, more = {}) => ({ title, snippet: '', city: '', ...there, ...more })
const nowhere = { latitude: null, longitude: null }
test.each<[string, Answer, keyword: string, chosen: Place | null, rows: string[]]>([
  ['nothing nearby', [], '', null, ['附近位置|暂无附近位置数据|-']],
  ['no answer', null, '', null, ['附近位置|暂无附近位置数据|-']],
  ['a broken answer', [{ title: 3 }], '', null, ['附近位置|暂无附近位置数据|-']],
  ['nothing nearby, a place chosen', [], '', cafe, ['转角咖啡馆|当前已选位置|30.1']],
  ['nothing found', [], '咖啡', null, []],
  [
    'places nearby',
    [poi(' '), poi('公园', { snippet: ' ', city: '上海市' }), poi('江边', nowhere), poi('江边')],
    '',
    cafe,
    ['公园|上海市|30.1', '江边|附近位置|31.2', '转角咖啡馆|当前已选位置|30.1'],
  ],
  [
    'places found',
    [poi('公园', { ...nowhere, snippet: '1号' }), poi('江边')],
    '园',
    null,
    ['公园|1号|none', '江边|搜索结果|30.1'],
  ],
  [
    'more than fit',
    Array.from({ length: 30 }, (_, i) => poi(String(i))),
    '',
    null,
    Array.from({ length: 12 }, (_, i) => `${i}|附近位置|30.1`),
  ],
])('the list shows %s', async (_, answer, keyword, chosen, rows) => {
  phone.channels.answer('native_location', keyword ? 'queryPois' : 'queryNearbyPois', answer)
  const options = await buildLocationOptions(here, keyword, chosen)
  const latitude = (place: Place | null) => (place ? (place.position?.latitude ?? 'none') : '-')
  expect(options.map(({ title, subtitle, place }) => `${title}|${subtitle}|${latitude(place)}`)).toEqual(rows)
})

test('the last search counts, whichever is answered first', async () => {
  const answers: ((found: unknown) => void)[] = []
  phone.channels.answer('native_location', 'queryPois', () => new Promise((done) => answers.push(done)))
  const places = new PlaceSearchNotifier(here, null, page)
  const searches = [places.search('茶'), places.search(' 咖啡 ')]
  await soon(() => expect(answers).toHaveLength(2))
  answers[1]?.([poi('咖啡馆')])
  await searches[1]
  answers[0]?.([poi('茶馆')])
  await searches[0]
  expect(places.state).toMatchObject({ loading: false, keyword: '咖啡', options: [{ title: '咖啡馆' }] })
})

const sent = (form: PublishFormNotifier) => {
  const { location, city, lat, lng } = requestOf(form.state)
  return [location, city, lat, lng]
}
const none = [undefined, undefined, undefined, undefined]

test('where the phone is never goes out, only a place that was chosen', async () => {
  const form = new PublishFormNotifier()
  await pickLocation(form, page)
  expect([form.state.city, sent(form)]).toEqual(['上海市', none])

  sheet.show.mockResolvedValueOnce(cafe)
  await pickLocation(form, page)
  // The user looks at the places again and chooses none: the chosen place stays.
  await pickLocation(form, page)
  expect(sheet.show.mock.calls.map(([around, chosen]) => [around.latitude, chosen])).toEqual([
    [31.2, null],
    [31.2, null],
    [31.2, cafe],
  ])
  expect(sent(form)).toEqual(['转角咖啡馆', '杭州市', 30.1, 120.1])

  sheet.show.mockResolvedValueOnce({ location: '老街', city: '', position: null })
  await pickLocation(form, page)
  expect(sent(form)).toEqual(['老街', undefined, undefined, undefined])
})

test('whoever has travelled is offered the places there, and the old ones only when the phone is lost', async () => {
  vi.useFakeTimers()
  const form = new PublishFormNotifier()
  for (const answer of [here, after(9000, there), after(9000, null)]) {
    phone.channels.answer('native_location', 'getLocation', answer)
    void pickLocation(form, page)
    await vi.advanceTimersByTimeAsync(5 * 60_000)
  }
  expect(sheet.show.mock.calls.map(([around]) => around.latitude)).toEqual([31.2, 30.1, 30.1])
  vi.useRealTimers()
})

test('a place without its city is looked up', async () => {
  geocode.text = '{"status":"1","regeocode":{"addressComponent":{"city":[],"province":"浙江省"}}}'
  sheet.show.mockResolvedValue({ ...cafe, city: '' })
  const form = new PublishFormNotifier()
  await pickLocation(form, page)
  expect(sent(form)[1]).toBe('浙江省')
})

test.each([
  ['a refused permission', () => start({}, 'denied')],
  ['a phone that does not know where it is', () => start({ getLocation: null })],
])('%s opens no list', async (_, prepare) => {
  prepare()
  const form = new PublishFormNotifier()
  await pickLocation(form, page)
  expect(sheet.show).not.toHaveBeenCalled()
})

test.each([
  ['{"status":"0"}', ''],
  ['{"status":1,"regeocode":{"addressComponent":{"city":" 杭州市 "}}}', '杭州市'],
  ['{"status":"1","regeocode":{"addressComponent":{"city":"false","province":"null"}}}', ''],
  ['<html>', ''],
])('%s names "%s"', (answer, city) => {
  expect(cityOf(answer)).toBe(city)
})
