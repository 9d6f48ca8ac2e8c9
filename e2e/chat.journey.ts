import type { Locator } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import {
  closeCalendar,
  conversation,
  HALF_SCREEN,
  isInSight,
  openConversation,
  openTab,
  PHONE_SCREEN,
  Place,
  scrollsTo,
  write,
} from './Place'

let place: Place
beforeAll(async () => {
  place = await Place.open()
})
afterAll(() => place?.close())

test('two people find each other, chat, lose the network and lose no message', async () => {
  const [anna, ben] = await Promise.all([place.loggedIn('13800000001'), place.loggedIn('13800000002')])
  await ben.getByRole('button', { name: '不同意', exact: true }).click()
  await anna.getByRole('button', { name: '不同意', exact: true }).click()

  await anna.getByRole('button', { name: '陈屿的主页' }).click()
  await anna.getByRole('button', { name: '聊天', exact: true }).click()
  await closeCalendar(anna)
  await write(anna, '一起去看海吗')

  await openTab(ben, '消息')
  await openConversation(ben, '一起去看海吗')
  await closeCalendar(ben)
  await write(ben, '好呀，周六见')
  await anna.getByRole('log').getByText('好呀，周六见').waitFor()

  // Above a keyboard the last words can still be read, whatever stands over them otherwise.
  const task = ben.getByLabel('好友任务')
  await task.waitFor()
  for (const height of [300, 250]) {
    await ben.setViewportSize({ ...PHONE_SCREEN, height })
    const words = ben.getByRole('log').getByText('好呀，周六见')
    // The task ends by itself after a while, which would leave room too.
    await expect.poll(async () => (await isInSight(words)) && task.count()).toBe(1)
  }
  await ben.setViewportSize(PHONE_SCREEN)

  await ben.context().setOffline(true)
  await write(anna, '记得带伞')
  await write(anna, '还有防晒霜')
  await write(ben, '我刚才在电梯里')
  await ben.context().setOffline(false)
  await anna.getByRole('log').getByText('我刚才在电梯里').waitFor()
  const chat = ben.getByRole('log')
  await chat.getByText('还有防晒霜').waitFor()
  expect(await chat.getByText('记得带伞').count()).toBe(1)
  expect(place.errors).toEqual([])

  // Ben opens a second window with the same account.
  const second = await ben.context().newPage()
  await second.goto(place.service.url)
  await openTab(second, '消息')
  await openConversation(second, '我刚才在电梯里')
  await write(ben, '都带上了')
  await second.getByRole('log').getByText('都带上了').waitFor()
  const [annaId, benId] = ['13800000001', '13800000002'].map(
    (phone) => place.service.world.personByPhone(phone)?.id ?? 0,
  )
  const greeting = { content: '缘分来了', friendUser: { userId: annaId } }
  place.service.world.im.push(benId ?? 0, 'SystemChatUp', greeting)
  const heard = anna.getByRole('log').getByText('缘分来了')
  await heard.waitFor()
  await write(ben, '到时见')
  await anna.getByRole('log').getByText('到时见').waitFor()
  expect(await heard.count()).toBe(1)

  await anna.setViewportSize(HALF_SCREEN)
  await anna.getByRole('button', { name: '表情', exact: true }).click()
  await expect.poll(() => scrollsTo(anna.getByRole('button', { name: '删除', exact: true }))).toBe(true)

  const field = second.getByRole('textbox', { name: '消息' })
  await field.fill('改天再说')
  await second.goBack()
  await conversation(second, '改天再说').waitFor()
  await second.reload()
  await openTab(second, '消息')
  await openConversation(second, '改天再说')
  await expect.poll(() => field.inputValue()).toBe('改天再说')
  // The app ends in the moment of the tap, before a pause in writing has stored the draft.
  const chatOrInput = async () => (await second.getByRole('log').innerText()) + (await field.inputValue())
  for (const day of ['周日', '周一', '周二']) {
    await field.fill(day)
    const finishAndLeave = (button: HTMLElement) => {
      document.execCommand('insertText', false, '见面吧')
      requestAnimationFrame(() => {
        button.click()
        location.reload()
      })
    }
    const send = second.getByRole('button', { name: '发送', exact: true })
    await Promise.all([second.waitForEvent('load'), send.evaluate(finishAndLeave)])
    await field.waitFor()
    await expect.poll(chatOrInput).toContain(`${day}见面吧`)
  }
})

test('a chat whose panel closes on a slow phone shows the next message', async () => {
  const page = await place.loggedIn('13800000003')
  const { world } = place.service
  const say = (content: string) =>
    world.im.send({ from: 10_031, to: world.personByPhone('13800000003')?.id ?? 0, content })
  await page.getByRole('button', { name: '不同意', exact: true }).click()
  for (let i = 1; i <= 20; i++) say(`第${i}句`)
  await openTab(page, '消息')
  await openConversation(page, '第20句')
  const chat = page.getByRole('log')
  await chat.getByText('第20句').waitFor()

  // The panel closes at once, and the browser measures the list before it draws the next picture.
  await chat.evaluate(async (list) => {
    const main = list.closest('main') as HTMLElement
    const drawn = () => new Promise((done) => requestAnimationFrame(() => setTimeout(done)))
    main.style.height = '50%'
    await drawn()
    await drawn()
    main.style.height = ''
    list.scrollTop = list.scrollHeight
    await drawn()
    await drawn()
  })
  say('看得见吗')
  await showsAtEnd(chat, '看得见吗')
})

test('a chat shows the next message also while it moves up to the ones before', async () => {
  const page = await place.loggedIn('13800000003')
  const { world } = place.service
  const say = (content: string) =>
    world.im.send({ from: 10_032, to: world.personByPhone('13800000003')?.id ?? 0, content })
  await page.getByRole('button', { name: '不同意', exact: true }).click()
  for (let i = 1; i <= 20; i++) say(`第${i}句，${'说来话长。'.repeat(20)}`)
  await openTab(page, '消息')
  await openConversation(page, '第20句')
  const chat = page.getByRole('log')
  await chat.getByText('第20句').waitFor()

  // The list takes them for as high as the long ones, until it has measured them.
  for (const content of ['总之', '没事了', '就这样']) say(content)
  await showsAtEnd(chat, '就这样')
  say('早点睡')
  await showsAtEnd(chat, '早点睡')
})

test('a finger that begins to scroll up is not pulled back to the end of a chat by the next message', async () => {
  const page = await place.loggedIn('13800000003')
  const { world } = place.service
  const say = (content: string) =>
    world.im.send({ from: 10_033, to: world.personByPhone('13800000003')?.id ?? 0, content })
  await page.getByRole('button', { name: '不同意', exact: true }).click()
  for (let i = 1; i <= 20; i++) say(`第${i}句`)
  await openTab(page, '消息')
  await openConversation(page, '第20句')
  const chat = page.getByRole('log')
  await showsAtEnd(chat, '第20句')

  const finger = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...places: number[]) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints: places.map((y) => ({ x: 200, y })) })
  await touch('touchStart', 300)
  for (let y = 310; y <= 360; y += 10) await touch('touchMove', y)
  say('还在吗')
  await page.getByRole('button', { name: '新消息' }).waitFor()
  // The list may glide on after the finger, and a tap would then only stop it.
  const glide = await chat.evaluateHandle((list) => ({
    end: new Promise<void>((done) => list.addEventListener('scrollend', () => done(), { once: true })),
  }))
  await touch('touchEnd')
  await glide.evaluate(({ end }) => end)
  await page.getByRole('button', { name: '新消息' }).tap()
  await showsAtEnd(chat, '还在吗')
})

/** Waits until the newest message of a chat is in sight, though nobody has scrolled there. */
async function showsAtEnd(chat: Locator, text: string): Promise<void> {
  const isInSight = () => chat.evaluate((list) => list.scrollHeight - list.clientHeight - list.scrollTop < 1)
  await chat.getByText(text).waitFor()
  await expect.poll(isInSight).toBe(true)
  expect(await chat.page().getByRole('button', { name: '新消息' }).count()).toBe(0)
}
