import { afterAll, beforeAll, expect, test } from 'vitest'
import { SMS_CODE } from '../service/accounts'
import { putCursor, textWithCursor } from './cursor'
import { askForCode, logIn, openTab, otherApp, Place } from './Place'

let place: Place
beforeAll(async () => {
  place = await Place.open()
})
afterAll(() => place?.close())

test('somebody logs in, comes back still logged in, logs out, and the next user sees nothing of them', async () => {
  const phone = await place.phone({ located: true })
  let page = await place.start(phone)
  await logIn(page, '13800000001')
  await openTab(page, '我的')
  await page.getByText('林小满').waitFor()

  await page.close()
  page = await phone.newPage()
  await page.goto(place.service.url)
  await openTab(page, '我的')
  await page.getByText('林小满').waitFor()

  await page.getByRole('button', { name: '设置' }).click()
  await page.getByText('退出登录').click()
  await page
    .getByRole('button', { name: /^(确定|退出登录|确定退出)$/ })
    .last()
    .click()
  await logIn(page, '13800000002', '4321')
  // After the refusal the right code can simply be typed.
  await page.locator('input[aria-label="短信验证码"]:focus').waitFor()
  await page.keyboard.type(SMS_CODE)
  await page.getByRole('button', { name: '登录', exact: true }).click()
  await openTab(page, '我的')
  await page.getByText('陈屿').waitFor()
  // The two users find each other on the home page, so only the user's own page is looked at.
  expect(await page.locator('[data-tab="mine"]').getByText('林小满').count()).toBe(0)
  expect(place.errors).toEqual([])
})

test('what a login needs comes before it, with the SMS: then the first people and their faces have the line', async () => {
  const phone = await place.phone({ located: true })
  const page = await place.start(phone)
  // The player of animations comes last. Without it the order of the requests below tells what is wrong.
  const player = page.waitForResponse(/lottie/, { timeout: 20_000 })
  const fetched = player.then((answer) => answer.finished()).catch(() => null)
  await askForCode(page, '13800000002')
  await fetched

  const devTools = await phone.newCDPSession(page)
  await devTools.send('Network.enable')
  const asked = new Map<string, string>()
  devTools.on('Network.requestWillBeSent', ({ requestId, request }) =>
    asked.set(requestId, new URL(request.url).pathname),
  )
  const photosInHaste: string[] = []
  const hurries = new Promise<void>((resolve) => {
    devTools.on('Network.resourceChangedPriority', ({ requestId }) => {
      const path = asked.get(requestId)
      if (!path?.startsWith('/cdn/people/')) return
      photosInHaste.push(path)
      resolve()
    })
  })
  // The browser hurries pictures in sight, unless they have come already.
  devTools.on('Fetch.requestPaused', ({ requestId }) =>
    hurries.then(() => devTools.send('Fetch.continueRequest', { requestId })),
  )
  await devTools.send('Fetch.enable', { patterns: [{ urlPattern: '*/cdn/people/*' }] })
  await page.getByLabel('短信验证码').fill(SMS_CODE)
  await page.getByRole('button', { name: '登录', exact: true }).click()
  await page.locator('article img[data-shown="true"]').first().waitFor()
  // A whole browser also fetches the page's icon.
  const paths = [...asked.values()].filter((path) => !path.endsWith('/splash.png'))
  const beforePeople = paths.slice(0, paths.indexOf('/api/social/friend/home/nearbyV2'))
  expect(beforePeople.filter((path) => /^.(js|assets)./.test(path))).toEqual([])
  expect(photosInHaste.filter((path) => !path.endsWith('/head.jpg'))).toEqual([])
})

test('a number is corrected at any place, and stays the one that is meant', async () => {
  const page = await place.start(await place.phone())
  await page.getByRole('button', { name: '手机号登录' }).click()
  await page.getByRole('button', { name: '同意并继续' }).click()
  const number = page.getByLabel('手机号', { exact: true })
  await number.pressSequentially('13800000001')
  await page.evaluate(() => navigator.clipboard.writeText('+86 139-1234-5678'))
  for (const [cursor, keys, text] of [
    [5, ['Backspace', '9'], '138 9|000 0001'],
    // A full number takes no twelfth digit.
    [0, ['7'], '|138 9000 0001'],
    [8, ['7'], '138 9000| 0001'],
    // Whoever deletes the space between two groups means the digit beside it.
    [4, ['Backspace', '9'], '139| 9000 0001'],
    [3, ['Delete', '5'], '139 5|000 0001'],
    [7, ['Control+A', 'Control+V'], '139 1234 5678|'],
    [13, ['Backspace', 'Backspace'], '139 1234 56|'],
    [0, ['8', '6'], '|139 1234 56'],
  ] as const) {
    await putCursor(number, cursor)
    for (const key of keys) await page.keyboard.press(key)
    expect(await textWithCursor(number)).toBe(text)
  }
  expect(place.errors).toEqual([])
})

test('somebody agrees at WeChat and comes back logged in; who has not answered there can ask again', async () => {
  const page = await place.start(await place.phone({ located: true }))
  const logIn = page.getByRole('button', { name: '微信登录' })
  const weChat = otherApp(page, '微信')
  await logIn.click()
  await page.getByRole('button', { name: '同意并继续' }).click()
  await weChat.getByRole('button', { name: '别人的回答' }).click()
  // Somebody else's answer has changed nothing, so the user can ask again.
  await logIn.click()
  await weChat.getByText('小满爱画画').click()
  await weChat.getByRole('button', { name: '允许' }).click()
  await openTab(page, '我的')
  await page.getByText('林小满').waitFor()
  expect(place.errors).toEqual([])
})

test('on a phone with a card a tap logs in with its number', async () => {
  const page = await place.start(await place.phone({ located: true, hasCard: true }))
  await page.getByRole('button', { name: '手机号登录' }).click()
  await page.getByRole('button', { name: '同意并继续' }).click()
  const carrier = otherApp(page, '本机号码登录')
  await carrier.getByLabel('同意协议').check()
  await carrier.getByRole('button', { name: '一键登录' }).click()
  await openTab(page, '我的')
  await page.getByText('林小满').waitFor()
  expect(place.errors).toEqual([])
})
