import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import {
  accept,
  askForPrice,
  callPage,
  callPhone,
  hears,
  isAlone,
  pauseAll,
  placeCall,
  playsAll,
  sees,
  tapTogether,
} from './callPhones'
import { logIn, openTab, Place, readsToast, takeDevices } from './Place'

const [ANNA, BEN, CLEO] = ['13800000001', '13800000002', '13800000003'] as const

let place: Place
let phones: Page[]
beforeAll(async () => {
  place = await Place.open()
  phones = await Promise.all([ANNA, BEN, CLEO].map((number) => callPhone(place, number)))
})
afterAll(() => place?.close())

const idOf = (number: string) => place.service.world.personByPhone(number)?.id ?? 0
const saysBusy = (page: Page) => page.getByText('对方忙', { exact: true }).waitFor()
const hangUpButton = (page: Page) => page.getByRole('button', { name: '挂断' })
const hangUp = (page: Page) => hangUpButton(page).click()

test('calls at cross purposes, and a logout in the middle of one', async () => {
  const [anna, ben, cleo] = phones as [Page, Page, Page]

  // Ben and Anna call each other at the same moment.
  const options = await Promise.all([
    askForPrice(place, ben, idOf(ANNA)),
    askForPrice(place, anna, idOf(BEN)),
  ])
  await Promise.all([saysBusy(anna), saysBusy(ben), tapTogether(...options)])

  // The caller gives up while the other accepts.
  await placeCall(place, ben, idOf(ANNA))
  await tapTogether(accept(anna), hangUpButton(ben))
  // Where Anna was quicker, Ben is asked to confirm the end of the call.
  const sure = ben.getByRole('dialog').getByRole('button', { name: '确定' })
  await Promise.race([sure.waitFor(), callPage(ben).waitFor({ state: 'detached' })])
  if (await sure.isVisible()) await sure.click()
  await Promise.all([anna, ben].map((page) => callPage(page).waitFor({ state: 'detached' })))
  await Promise.all([anna, ben].map(isAlone))

  // Cleo calls Ben, who is talking with Anna: that call goes on.
  await placeCall(place, ben, idOf(ANNA))
  await accept(anna).click()
  await Promise.all([sees(anna), sees(ben)])
  const option = await askForPrice(place, cleo, idOf(BEN))
  await Promise.all([saysBusy(cleo), option.click()])
  await Promise.all([sees(anna), sees(ben)])

  await ben.getByRole('button', { name: '最小化' }).click()
  await ben.goBack()
  await openTab(ben, '我的')
  await ben.getByRole('button', { name: '设置' }).click()
  await ben.getByText('退出登录').click()
  await Promise.all([
    anna.getByText('对方已挂断，通话结束').waitFor(),
    ben.getByRole('dialog').getByRole('button', { name: '确定' }).click(),
  ])
  await Promise.all([anna, ben].map(isAlone))
  await logIn(ben, BEN)
  await openTab(ben, '我的')
  expect(place.errors).toEqual([])
})

test('whoever may not accept never comes into the call, and the caller goes on ringing', async () => {
  const [anna, ben] = phones as [Page, Page]
  await placeCall(place, ben, idOf(ANNA))
  place.service.faults.next('social/friend/netcall/accept', { code: 2002, message: '余额不足', delay: 3000 })
  await readsToast(anna, '余额不足', accept(anna).click())
  await ben.getByText('正在呼叫对方，等待接通').waitFor()
  await hangUp(ben)
  // Anna is offered coins, and may finish with that first.
  await anna.keyboard.press('Escape')
  await Promise.all([anna, ben].map((page) => callPage(page).waitFor({ state: 'detached' })))
  await Promise.all([anna, ben].map(isAlone))
  expect(place.errors).toEqual([])
})

test('what the system takes from a call comes back: the microphone, the camera, the sound', async () => {
  const [anna, ben] = phones as [Page, Page]
  const loseDevices = async () => {
    await ben.context().grantPermissions(['microphone', 'camera'])
    await takeDevices(ben.context())
  }
  const mute = (pressed: boolean) => ben.getByRole('button', { name: '静音', pressed })
  await placeCall(place, ben, idOf(ANNA))
  await accept(anna).click()
  await Promise.all([sees(anna), sees(ben), hears(anna)])

  const areLost = ['麦克风不可用，对方听不到你的声音', '摄像头不可用，对方看不到你的画面'].map((text) =>
    ben.getByText(text).waitFor(),
  )
  await Promise.all([...areLost, loseDevices()])
  await mute(true).click()
  await mute(false).waitFor()
  await Promise.all([sees(anna), hears(anna)])

  await mute(false).click()
  await loseDevices()
  await ben.getByText('摄像头不可用', { exact: true }).waitFor()
  await ben.evaluate(() => navigator.mediaDevices.dispatchEvent(new Event('devicechange')))
  await sees(anna)
  await hears(anna, false)
  await mute(true).click()
  await hears(anna)

  await pauseAll(anna)
  await anna.getByRole('button', { name: '隐藏按钮' }).click({ position: { x: 20, y: 400 } })
  await playsAll(anna)
  await hangUp(ben)
  await ben.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  await Promise.all([anna, ben].map(isAlone))
  expect(place.errors).toEqual([])
})

test('a permission is refused and given later; somebody of the service answers', async () => {
  const { world } = place.service
  const [, ben] = phones as [Page, Page]
  const phone = ben.context()
  await phone.clearPermissions()
  await phone.grantPermissions(['notifications'])
  const resident = [...world.people.values()].find(
    (person) => person.phone === null && person.chatty && world.isOnline(person) && person.sex === 'Female',
  )
  const option = await askForPrice(place, ben, resident?.id ?? 0)
  await option.click()
  await ben.getByText('无法获取麦克风/摄像头权限，请到设置中开启').waitFor()
  await ben.getByRole('button', { name: '取消' }).click()

  await phone.grantPermissions(['notifications', 'microphone', 'camera'])
  await ben.getByRole('button', { name: '视频通话' }).click()
  await option.click()
  await sees(ben)
  await hears(ben)
  await hangUp(ben)
  await ben.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  await isAlone(ben)
  expect(place.errors).toEqual([])
})
