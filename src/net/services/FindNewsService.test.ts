import { beforeEach, expect, test, vi } from 'vitest'
import { KeyValueStore } from '~/core/KeyValueStore'
import { type FakePlatform, installFakePlatform } from '~/platform/fake/FakePlatform'
import { appUpdateManager } from './AppUpdateManager'
import { FindNewsResult } from './FindNewsResult'
import { FindNewsService } from './FindNewsService'

let phone: FakePlatform
const findNews = vi.fn()
const service = () => new FindNewsService({ findNews } as never)
const answer = (json: object) => findNews.mockResolvedValue(FindNewsResult.read(json))
const stored = (key: string) => phone.boxes.disk.get('user_data')?.get(key)

async function start(values = {}) {
  KeyValueStore.reset()
  phone = installFakePlatform({ boxes: { user_data: values } })
  await KeyValueStore.instance()
}
beforeEach(() => {
  findNews.mockReset()
  return start()
})

test('keeps what it learns and gives it back at the next start without network', async () => {
  answer({
    version: { updateType: 'None', newVersion: 7 },
    refreshStartAds: 'False',
    customerUrl: 'https://help.example',
    timestamp: 12.9,
    largeModelRecordNum: '17',
  })
  const result = await service().fetch()
  expect(result).toMatchObject({ refreshStartAds: false, timestamp: 12, version: { newVersion: '' } })
  answer({ customerUrl: '' })
  await service().fetch()
  expect(stored('find_news_customer_url')).toBe('https://help.example')

  const payload = stored('find_news_payload')
  await start({ find_news_payload: payload })
  findNews.mockRejectedValue(new Error('offline'))
  expect(await service().fetch()).toMatchObject({ refreshStartAds: true, customerUrl: '' })
})

test.each([{}, { find_news_payload: '{"vers' }, { find_news_payload: '[]' }])(
  'passes the failure on when the cache holds nothing usable: %o',
  async (values) => {
    await start(values)
    findNews.mockRejectedValue(new Error('offline'))
    await expect(service().fetch()).rejects.toThrow('offline')
  },
)

test('takes home categories only in a newer version', async () => {
  const category = (typeName: string, latestHomeCategoryVersion: string) =>
    answer({ homeCategory: { homeCategories: [{ typeName, typeCode: '1' }], latestHomeCategoryVersion } })
  for (const [name, version] of [
    ['first', '2024-05'],
    ['equal', '2024-05'],
    ['older', '2024-04'],
    ['unversioned', ''],
  ] as const) {
    category(name, version)
    await service().fetch()
    expect(stored('home_category_payload')).toContain('first')
  }
  category('newer', '2024-06')
  await service().fetch()
  expect(stored('home_category_payload')).toBe('[{"typeName":"newer","typeCode":"1"}]')
})

test('refreshes for a complete login only, never fails, and joins a refresh under way', async () => {
  await service().refreshOnce()
  await start({ session_id: 's', reg_complete: 'False' })
  await service().refreshOnce()
  expect(findNews).not.toHaveBeenCalled()

  await start({ session_id: 's', reg_complete: 'True' })
  findNews.mockRejectedValue(new Error('offline'))
  const news = service()
  await Promise.all([news.refreshOnce(), news.refreshOnce()])
  expect(findNews).toHaveBeenCalledOnce()
  await news.refreshOnce()
  expect(findNews).toHaveBeenCalledTimes(2)
})

test('an announced version reaches the app update, one from the cache does not', async () => {
  const check = vi.spyOn(appUpdateManager, 'checkAppUpdate')
  answer({ version: { updateType: 'Force' } })
  const news = service()
  await news.fetch()
  findNews.mockRejectedValue(new Error('offline'))
  await news.fetch()
  expect(check).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ updateType: 'Force' }))
})
