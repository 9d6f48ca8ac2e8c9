import type { Page } from 'playwright-core'
import { askForCode, Place } from '../e2e/Place'
import { SMS_CODE } from '../service/accounts'
import type { Figure } from './tools/Figure'
import { inTurns, median } from './tools/inTurns'
import { openBarePage } from './tools/openBarePage'

const ROUNDS = 3
/** How long the user waits for the SMS. */
const SMS_MS = 10_000

/**
 * Measures the time from the tap that logs in to the first people and their first picture on a slow line, beside the
 * time in which a page with only a React button opens there.
 */
export async function run(): Promise<Figure[]> {
  const [place, bare] = await Promise.all([Place.open(), openBarePage()])
  try {
    const faces: number[] = []
    const times = await inTurns(ROUNDS, {
      async bare() {
        const phone = await place.phone()
        const page = await phone.newPage()
        await slowDownLine(page)
        const begun = performance.now()
        await page.goto(bare.url)
        await page.getByRole('button').waitFor()
        const ms = performance.now() - begun
        await phone.close()
        return ms
      },
      async people() {
        const phone = await place.phone({ located: true })
        const page = await place.start(phone)
        await slowDownLine(page)
        await askForCode(page, '13800000001')
        await page.getByLabel('短信验证码').waitFor()
        await page.waitForTimeout(SMS_MS)
        await page.getByLabel('短信验证码').fill(SMS_CODE)
        const begun = performance.now()
        await page.getByRole('button', { name: '登录', exact: true }).click()
        await page.getByRole('article').first().waitFor()
        const ms = performance.now() - begun
        await page.locator('article img[data-shown="true"]').first().waitFor()
        faces.push(performance.now() - begun)
        await phone.close()
        return ms
      },
    })
    return [
      {
        name: 'First people after a login on a slow line, against a bare React button there',
        value: times.people / times.bare,
        unit: 'times as late',
        limit: 1.2,
      },
      {
        name: 'The first face, against the same',
        value: median(faces) / times.bare,
        unit: 'times as late',
        limit: 2,
      },
    ]
  } finally {
    await place.close()
    await bare.close()
  }
}

async function slowDownLine(page: Page): Promise<void> {
  const devTools = await page.context().newCDPSession(page)
  const [latency, throughput] = [800, 50_000]
  await devTools.send('Network.emulateNetworkConditions', {
    offline: false,
    latency,
    downloadThroughput: throughput,
    uploadThroughput: throughput,
  })
}
