import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { listeners } from '../service/features/stories/Listeners'
import { hasFilm } from '../service/people/films'
import { closeCalendar, logIn, openTab, Place, readsToast, speak, takeDevices } from './Place'

let place: Place
beforeAll(async () => {
  place = await Place.open()
})
afterAll(() => place?.close())

const picture = 'public/assets/images/common/splash.png'

/** Takes the microphone away, and waits until the page knows it: a finger that lifts may be faster. */
async function loseMicrophone(page: Page): Promise<void> {
  const microphone = await page.evaluateHandle(() => navigator.mediaDevices.getUserMedia({ audio: true }))
  await takeDevices(page.context())
  await expect.poll(() => microphone.evaluate((stream) => stream.active)).toBe(false)
}

test('somebody reads the terms, and sends a picture and their voice, which reach the other', async () => {
  const anna = await place.open(await place.phone({ located: true }))
  await anna.getByRole('button', { name: '《隐私政策》' }).first().click()
  await anna.frameLocator('iframe').getByRole('heading').first().waitFor()
  await anna.getByRole('button', { name: '关闭' }).click()

  await anna.close()
  const [from, to] = await Promise.all([place.loggedIn('13800000001'), place.loggedIn('13800000002')])
  await to.getByRole('button', { name: '不同意', exact: true }).click()
  await from.getByRole('button', { name: '不同意', exact: true }).click()
  await from.getByRole('button', { name: '陈屿的主页' }).click()
  await from.getByRole('button', { name: '聊天', exact: true }).click()
  await closeCalendar(from)

  const chooser = from.waitForEvent('filechooser')
  await from.getByRole('button', { name: '发图片' }).click()
  await from.getByText('从相册选择').click()
  await (await chooser).setFiles(picture)
  await from.getByRole('button', { name: '语音', exact: true }).click()
  await speak(from)
  // Headphones that are pulled out take their microphone along: half a message isn't sent.
  await readsToast(
    from,
    '录音失败，请重试',
    speak(from, () => loseMicrophone(from)),
  )

  await openTab(to, '消息')
  // The notice at the top of the screen may still say the same, so only the message tab is looked at.
  await to.locator('[data-tab="message"]').getByText('[语音]').click()
  await closeCalendar(to)
  const chat = to.getByRole('log')
  await chat.getByRole('button', { name: '查看图片' }).locator('img').waitFor()
  await chat.getByText(/^\d+″$/).click()
  await chat.getByRole('img', { name: '正在播放' }).waitFor()
  expect(place.errors).toEqual([])
})

test('the film at the top of a home page plays by itself; a tap shows it on the whole screen, with its sound', async () => {
  const page = await place.loggedIn('13800000003')
  await page.getByRole('navigation').waitFor()
  const person = [...place.service.world.people.values()].find(hasFilm)
  await page.goto(`${place.service.url}personal-home/${person?.id}`)
  const film = page.getByRole('button', { name: '播放视频' })
  const runs = () => film.locator('video').evaluate((video: HTMLVideoElement) => video.currentTime > 0)
  await expect.poll(runs).toBe(true)
  await film.click()
  await page.getByText('00:02').waitFor()
  await page.getByRole('button', { name: '暂停' }).click()
  await page.getByRole('button', { name: '播放', exact: true }).waitFor()
  await page.getByRole('button', { name: '返回' }).click()
  await expect.poll(runs).toBe(true)
  expect(place.errors).toEqual([])
})

/** Records the camera for six seconds. Such a film tells its length only at its end. */
async function recordFilm(): Promise<number[]> {
  const stream = await navigator.mediaDevices.getUserMedia({ video: { width: 240, height: 240 } })
  const recorder = new MediaRecorder(stream)
  const recorded = new Promise<Blob>((resolve) => {
    recorder.ondataavailable = ({ data }) => resolve(data)
  })
  recorder.start()
  setTimeout(() => recorder.stop(), 6000)
  return [...new Uint8Array(await (await recorded).arrayBuffer())]
}

/** As Safari on a phone: a film has no picture until somebody plays it or jumps in it. */
function withholdPictures(): void {
  const listen = HTMLMediaElement.prototype.addEventListener
  HTMLMediaElement.prototype.addEventListener = function (type: string, hear: EventListener, ...rest: []) {
    if (type !== 'loadeddata') return listen.call(this, type, hear, ...rest)
    const wanted = new Promise((resolve) => {
      for (const way of ['play', 'seeking']) listen.call(this, way, resolve, { once: true })
    })
    listen.call(this, type, (event) => void wanted.then(() => hear(event)), ...rest)
  }
}

test('a film is taken on a phone that reads only its description until somebody plays it or jumps in it', async () => {
  const phone = await place.phone({ located: true })
  await phone.addInitScript(withholdPictures)
  const page = await place.start(phone)
  await logIn(page, '13800000002')
  await page.getByRole('article').first().waitFor()
  const buffer = Buffer.from(await page.evaluate(recordFilm))
  await page.goto(`${place.service.url}publish-video`)
  const film = page.getByRole('button', { name: '点击上传视频' })
  await film.click()
  const albums = page.getByRole('button', { name: '从相册选择' })
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), albums.click()])
  await chooser.setFiles({ name: 'film.webm', mimeType: 'video/webm', buffer })
  await film.locator('img').waitFor()
  expect(place.errors).toEqual([])
})

test('a story goes on beside the pages, and where it stopped after the app has been killed', async () => {
  const phone = await place.phone()
  const first = await place.start(phone)
  await logIn(first, '13800000004')
  await first.getByRole('button', { name: '不同意', exact: true }).click()
  await openTab(first, '音频')
  await first.getByRole('tab', { name: '睡前故事' }).click()
  await first.getByRole('button', { name: '播放开往梦里的末班车' }).click()
  await first.getByText('夜里十一点，街角停着一辆蓝色的小巴士。').waitFor()
  await first.getByRole('button', { name: '前进15秒' }).click()
  await first.getByRole('button', { name: '喜欢' }).click()
  await first.getByText('已加入喜欢').waitFor()
  // Phones close tabs that lie in the background, and load them anew when the user comes back.
  const me = place.service.world.personByPhone('13800000004')
  const heard = () => listeners(place.service.world).heardBy(me?.id ?? 0)[0]
  await expect.poll(() => heard()?.position).toBeGreaterThan(15_000)
  await first.reload()
  await first.getByRole('button', { name: '暂停' }).waitFor()
  expect(Number(await first.getByRole('slider').inputValue())).toBeGreaterThan(15_000)
  await first.getByRole('button', { name: '关闭', exact: true }).click()

  const bubble = first.getByRole('region', { name: '正在收听' })
  await openTab(first, '我的')
  await bubble.getByRole('button', { name: '暂停' }).waitFor()
  // The phone shows this title on its locked screen.
  expect(await first.evaluate(() => navigator.mediaSession.metadata?.title)).toBe('开往梦里的末班车')
  await expect.poll(heard).toMatchObject({ storyId: 103, position: expect.any(Number) })
  await first.close()

  const second = await place.open(phone)
  await openTab(second, '音频')
  const goOn = () => second.getByRole('button', { name: /^开往梦里的末班车 剩余/ }).click()
  const close = async () => {
    await second.getByRole('button', { name: '关闭', exact: true }).first().click()
    await second.getByRole('slider').waitFor({ state: 'detached' })
  }
  const beginOf = async (title: string) => {
    await second.getByRole('region', { name: title }).getByRole('button', { name: '暂停' }).waitFor()
    const position = async () => Number(await second.getByRole('slider').inputValue())
    await expect.poll(position).toBeGreaterThan(0)
    return position()
  }
  // The story after one that is lost on its way begins at its own start.
  await second.route('**/stories/*.mp3', (route) => route.abort(), { times: 1 })
  await readsToast(second, '音频播放失败', goOn())
  await close()
  await second.getByRole('button', { name: '播放数星星的小刺猬' }).click()
  expect(await beginOf('数星星的小刺猬')).toBeLessThan(15_000)
  await close()
  await goOn()
  expect(await beginOf('开往梦里的末班车')).toBeGreaterThan(15_000)
  expect(place.errors).toEqual([])
})
