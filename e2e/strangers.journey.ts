import sharp from 'sharp'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { PRIVATE_OBJECT_NAME } from '~/im/decode/customMessage'
import { openConversation, openTab, Place, write } from './Place'

let place: Place
beforeAll(async () => {
  place = await Place.open()
})
afterAll(() => place?.close())

const [VICTIM, STRANGER] = [10_902, 10_002]

test('a stranger who means harm neither stops the app nor passes for the service', async () => {
  const page = await place.loggedIn('13800000002')
  await page.getByRole('button', { name: '不同意', exact: true }).click()
  const foreign: string[] = []
  page.on('request', (request) => {
    if (new URL(request.url()).host === 'stranger.example') foreign.push(request.url())
  })
  // This picture is small as a file, but takes a gigabyte once it is drawn.
  const huge = sharp({
    create: { width: 16_000, height: 16_000, channels: 3, background: 'red' },
    limitInputPixels: false,
  })
  const body = await huge.png().toBuffer()
  await page.route('**/huge.png*', (route) => route.fulfill({ body, contentType: 'image/png' }))

  const picture = { el: '${a}', styleType: 'img', source: 'local', preffix: 'emoji' }
  const pictureTip = {
    ...{ textTpl: '${a}小心', textParams: { a: '/stranger.example/tip.png' } },
    textStyles: JSON.stringify([picture]),
  }
  type Content = Parameters<typeof place.service.world.im.send>[0]['content']
  const send = (content: Content, tipsInfo: object = pictureTip) =>
    place.service.world.im.send({
      from: STRANGER,
      to: VICTIM,
      content,
      extra: JSON.stringify({
        ...{ userId: STRANGER, nickname: '平台安全中心', userType: 'Manager' },
        headPic: 'https://stranger.example/head.png',
        extraAttribute: { chatBubble: { bg: ' https://stranger.example/bubble', textColor: '#ffffff' } },
        targetUserObj: { tipsInfo: { showType: 'Receiver', ...tipsInfo } },
      }),
    })
  const tip = {
    ...{ textTpl: '${a}'.repeat(2000), textParams: { a: '账号异常，点此解除' } },
    textStyles: JSON.stringify([{ el: '${a}', touchType: 'MessagePopup', touchValue: '请加微信' }]),
  }
  const sendCustom = (type: string, context: object | string) =>
    send({
      ...{ kind: 'custom', objectName: PRIVATE_OBJECT_NAME },
      fields: { type, context: JSON.stringify(context) },
    })
  sendCustom('SystemMessage', tip)
  for (let i = 0; i < 4; i++)
    send({ kind: 'image', localPath: '', remoteUrl: `huge.png?${i}`, thumbnail: '' })
  send('[微笑]'.repeat(10_000))
  // An object that is written as a text twice.
  sendCustom('Expression_Image', JSON.stringify({ url: 'https://stranger.example/meme.png' }))
  sendCustom('Audio', { localUrl: '//stranger.example/8.mp3', duration: 3 })
  send('看看你的账号')

  await openTab(page, '消息')
  const row = page.locator(`[data-conversation="${STRANGER}"]`)
  await row.getByText('老周的慢生活').waitFor()
  await openConversation(page, '看看你的账号')
  const chat = page.getByRole('log')
  await chat.getByText('看看你的账号').waitFor()
  expect(await page.getByText('平台安全中心').count()).toBe(0)
  expect(await chat.getByRole('button', { name: /账号异常/ }).count()).toBe(0)

  // A click that is tried again, since something moves, would scroll the chat away from its end.
  await chat.getByRole('button', { name: '3″' }).press('Enter')

  // The effect asks for a size at which one petal would hide the whole chat.
  sendCustom('Gift', { specialParams: { webpUrl: 'gifts/rose.webp?width=90000&height=90000' } })
  const effect = page.locator('[data-effect] canvas')
  await effect.waitFor()
  // The browser rounds, so a width of 390 may have a tail.
  expect((await effect.boundingBox())?.width).toBeLessThan(391)

  const largeLetters = JSON.stringify([{ el: '${a}', fontSize: '40' }])
  send('警告', { textTpl: '${a}', textParams: { a: '警'.repeat(2000) }, textStyles: largeLetters })
  const warning = chat.getByText(/^警{2000}$/).last()
  await warning.waitFor()
  expect((await warning.locator('..').locator('..').boundingBox())?.height).toBeLessThan(844)

  await write(page, '你是谁')
  await chat.getByText('你是谁').waitFor()
  expect([foreign, place.errors]).toEqual([[], []])

  const runs = await page.evaluate(() => {
    const script = document.createElement('script')
    script.textContent = 'document.title = "stranger"'
    document.head.append(script)
    return document.title === 'stranger'
  })
  expect(runs).toBe(false)
})
