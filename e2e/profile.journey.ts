import { afterAll, beforeAll, expect, test } from 'vitest'
import { putCursor, textWithCursor } from './cursor'
import { logIn, openTab, Place, readsToast } from './Place'

let place: Place
beforeAll(async () => {
  place = await Place.open()
})
afterAll(() => place?.close())

test('somebody edits their profile, proves who they are, records a voice, and others see it', async () => {
  const page = await place.start(await place.phone({ located: true }))
  await logIn(page, '13800000002')
  const me = place.service.world.personByPhone('13800000002') ?? expect.fail()
  Object.assign(me, { realName: false, realPerson: false })
  await openTab(page, '我的')
  await page.getByRole('button', { name: '编辑资料' }).click()

  await page.getByRole('button', { name: /昵称/ }).click()
  const nickname = page.getByLabel('昵称', { exact: true })
  await nickname.fill('陈小屿在海边等一场雨')
  const inputMethod = await page.context().newCDPSession(page)
  const propose = (text: string) =>
    inputMethod.send('Input.imeSetComposition', {
      text,
      selectionStart: text.length,
      selectionEnd: text.length,
    })
  // A full nickname takes nothing more, and loses nothing.
  await putCursor(nickname, 3)
  await page.keyboard.press('a')
  await propose('ni')
  expect(await textWithCursor(nickname)).toBe('陈小屿ni|在海边等一场雨')
  await inputMethod.send('Input.insertText', { text: '你' })
  // Safari tells of a key of the input method's only now. It doesn't leave the page.
  await inputMethod.send('Input.dispatchKeyEvent', {
    type: 'rawKeyDown',
    key: 'Escape',
    windowsVirtualKeyCode: 229,
  })
  expect(await textWithCursor(nickname)).toBe('陈小屿|在海边等一场雨')
  await page.keyboard.press('Backspace')
  await propose('nihao')
  await inputMethod.send('Input.insertText', { text: '你好' })
  expect(await textWithCursor(nickname)).toBe('陈小你|在海边等一场雨')
  await nickname.fill('陈小屿')
  await page.goBack()
  await page.getByRole('button', { name: '保存', exact: true }).last().click()
  await page.getByRole('button', { name: /昵称\s*陈小屿/ }).waitFor()

  await page.getByRole('button', { name: /^学历/ }).click()
  await page.getByRole('spinbutton', { name: '选择学历' }).press('ArrowDown')
  await readsToast(page, '学历更新成功', page.getByRole('button', { name: '确认' }).click())

  await page.getByRole('button', { name: /实名认证/ }).click()
  await page.getByLabel('真实姓名').fill('陈屿')
  await page.getByLabel('身份证号').fill('31010119950307001X')
  await page.getByRole('button', { name: '确定' }).click()
  await page.getByRole('button', { name: '同意', exact: true }).click()
  await page.frameLocator('iframe[title="人脸核验"]').getByRole('button', { name: '完成人脸核验' }).click()
  await page.getByRole('button', { name: /实名认证\s*已认证/ }).waitFor()

  await page.getByRole('button', { name: /语音签名/ }).click()
  const record = page.getByRole('button', { name: '长按录制' })
  await record.hover()
  await page.mouse.down()
  await page.getByText('4S', { exact: true }).waitFor()
  await page.mouse.up()
  // The recording waits to be played.
  expect(await page.getByRole('button', { name: /播放/ }).getAttribute('aria-label')).toBe('点按播放')
  await page.getByRole('button', { name: '提交' }).click()
  await page.getByRole('button', { name: /语音签名.*审核中/ }).waitFor()

  const other = await place.loggedIn('13800000001')
  await other.getByRole('navigation').waitFor()
  await other.goto(`${place.service.url}personal-home/${me.id}`)
  await other.getByRole('heading', { name: '陈小屿' }).waitFor()
  expect(me.realName).toBe(true)
  expect(place.errors).toEqual([])
})
