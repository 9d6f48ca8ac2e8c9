import { afterAll, beforeAll, expect, test } from 'vitest'
import { allPosts } from '../service/features/posts/allPosts'
import { filmOf } from '../service/features/posts/postPicture'
import { openTab, Place } from './Place'

let place: Place
beforeAll(async () => {
  place = await Place.open()
})
afterAll(() => place?.close())

/** Writes posts with two films, so far apart that they are never in sight together. */
function writePosts(): void {
  const { world } = place.service
  const author = world.personByPhone('13800000002')?.id ?? 0
  const texts = ['海边的早上', '路上', '还在路上', '快到了', '到了', '山里的晚上']
  texts.forEach((content, at) => {
    const film = at % 5 === 0 ? filmOf(at ? 'night' : 'sea', 1) : null
    const place = { groupId: 0, city: '', location: '' }
    allPosts(world).add({
      ...{ authorId: author, content, film, pictures: [], ...place },
      time: world.now() - at * 1000,
    })
  })
}

test('one film of a list plays, wherever the user stops, and none that is out of sight', async () => {
  writePosts()
  const page = await place.loggedIn('13800000001')
  await page.getByRole('button', { name: '不同意', exact: true }).click()
  await openTab(page, '动态')
  await page.getByRole('tab', { name: '最新' }).click()

  const post = (text: string) => page.getByRole('article').filter({ hasText: text })
  /** Waits until exactly these films run. */
  const plays = (...names: string[]) =>
    expect
      .poll(() =>
        page.evaluate(() =>
          [...document.querySelectorAll('video')]
            .filter((film) => !film.paused && film.currentTime > 0)
            .map((film) => /film-(\w+)/.exec(film.src)?.[1]),
        ),
      )
      .toEqual(names)

  await post('海边的早上').waitFor()
  await plays('sea')
  await page.mouse.move(200, 400)
  await page.mouse.wheel(0, 500)
  await post('山里的晚上').getByRole('button', { name: '播放视频' }).scrollIntoViewIfNeeded()
  await plays('night')

  await page.getByRole('tab', { name: '热门' }).click()
  await plays()
  await page.getByRole('tab', { name: '最新' }).click()
  await plays('night')
  await openTab(page, '消息')
  await plays()
  await openTab(page, '动态')
  await plays('night')
  await post('山里的晚上')
    .getByRole('button', { name: /的主页/ })
    .click()
  await page.getByRole('button', { name: '聊天', exact: true }).waitFor()
  await plays()
  await page.goBack()
  await plays('night')
  await post('山里的晚上')
    .getByRole('button', { name: /的动态/ })
    .click({ position: { x: 200, y: 10 } })
  const detail = page.locator('[data-page^="/dynamic-detail/"]')
  await detail.locator('video').waitFor()
  await plays('night')
  await page.goBack()
  await detail.waitFor({ state: 'detached' })
  await plays('night')
  await post('快到了').hover()
  await page.mouse.wheel(0, -2000)
  await plays('sea')
  expect(place.errors).toEqual([])
})
