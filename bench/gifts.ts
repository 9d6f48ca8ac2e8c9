import { logIn, openTab, Place } from '../e2e/Place'
import { allGifts } from '../service/features/gifts/catalogue'
import { giftTrade } from '../service/features/gifts/GiftTrade'
import type {} from './pages/gifts'
import type { Figure } from './tools/Figure'
import { longestTask } from './tools/longestTask'
import { withBenchPage } from './tools/openBenchPage'

const GIFTS = 100
const EVERY_MS = 100
const FRAME_MS = 50

/** Measures a hundred gifts within ten seconds: in a chat of the real app, and as one combo over a call. */
export async function run(): Promise<Figure[]> {
  return [await measureChat(), await measureCall()]
}

async function measureChat(): Promise<Figure> {
  const place = await Place.open()
  try {
    const { service } = place
    const [her, him] = ['13800000003', '13800000002'].map((phone) => service.world.personByPhone(phone))
    if (!her || !him) throw new Error('Somebody is missing')
    service.world.im.send({ from: him.id, to: her.id, content: '在吗' })
    const phone = await place.phone({ deviceScaleFactor: 1, located: true })
    const page = await place.start(phone)
    await page.emulateMedia({ reducedMotion: 'no-preference' })
    await logIn(page, '13800000003')
    await openTab(page, '消息')
    await page.getByText('在吗').last().click()
    await page.getByRole('log').getByText('在吗').waitFor()

    const gifts = allGifts().slice(0, 8)
    for (const { specialParams } of gifts) await fetch(`${service.url}cdn/${specialParams.webpUrl}`)
    const played: string[] = []
    page.on('request', (request) => {
      const name = /gifts\/\w+\.webp/.exec(request.url())?.[0]
      if (name) played.push(name)
    })
    const value = await longestTask(page, async () => {
      for (let sent = 0; sent < GIFTS; sent++) {
        const gift = gifts[sent % gifts.length]!
        giftTrade(service.world).giveAsResident({ from: him, to: her, gift, count: 1 }, false)
        await page.waitForTimeout(EVERY_MS)
      }
    })
    if (played.length < 3) throw new Error(`Hardly any effects came: ${played}`)
    return { name: 'Longest work at a time while 100 gifts reach a chat', value, unit: 'ms', limit: FRAME_MS }
  } finally {
    await place.close()
  }
}

const measureCall = () =>
  withBenchPage('gifts', async (page): Promise<Figure> => {
    await page.evaluate(() => window.sendCombo(3, 100))
    const value = await longestTask(page, async () => {
      const { banners, text } = await page.evaluate(([gifts, everyMs]) => window.sendCombo(gifts, everyMs), [
        GIFTS,
        EVERY_MS,
      ] as const)
      if (banners !== 1 || !text.endsWith(String(GIFTS))) throw new Error(`${banners} banners, "${text}"`)
    })
    return {
      name: 'Longest work at a time while a combo of 100 gifts counts up over a call',
      value,
      unit: 'ms',
      limit: FRAME_MS,
    }
  })
