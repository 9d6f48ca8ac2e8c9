import { logIn, Place } from '../e2e/Place'
import type { Figure } from './tools/Figure'
import { inTurns } from './tools/inTurns'
import { openBarePage } from './tools/openBarePage'
import { startApp } from './tools/startApp'

const ROUNDS = 9
const READING_MS = 3000

/**
 * Measures the time from the tap on the app's icon to something to read, beside that of a page with only a React
 * button.
 */
export async function run(): Promise<Figure[]> {
  const [place, bare] = await Promise.all([Place.open(), openBarePage()])
  try {
    const { url } = place.service
    const loggedIn = await place.phone({ located: true })
    const page = await place.start(loggedIn)
    await logIn(page, '13800000001')
    await page.getByRole('article').first().waitFor()
    // The user looks at the people for a while, since the next start shows what was in sight.
    await page.waitForTimeout(READING_MS)
    await page.close()

    const onNewPhone = async (address: string, wanted: string) => {
      const phone = await place.phone()
      const result = await startApp(phone, address, wanted)
      await phone.close()
      return result
    }
    let bytes = 0
    const times = await inTurns(ROUNDS, {
      bare: async () => (await onNewPhone(bare.url, 'button')).ms,
      async first() {
        const result = await onNewPhone(url, '[role="dialog"] [class*="agree"]')
        bytes = result.bytes
        return result.ms
      },
      later: async () => (await startApp(loggedIn, url, 'article')).ms,
    })
    return [
      {
        name: 'First start until the terms can be agreed to, against a bare React button',
        value: times.first / times.bare,
        unit: 'times as late',
        limit: 1.3,
      },
      {
        name: 'Later start until people are shown, against the same',
        value: times.later / times.bare,
        unit: 'times as late',
        limit: 1.6,
      },
      { name: 'Loaded for the first start', value: bytes / 1000, unit: 'KB', limit: 150 },
    ]
  } finally {
    await place.close()
    await bare.close()
  }
}
