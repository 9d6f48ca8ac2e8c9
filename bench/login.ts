import { gzipSync } from 'node:zlib'
import { launchBrowser } from '../scripts/browser.mjs'
import { startService } from '../service/startService'
import type { Figure } from './tools/Figure'

/**
 * On a slow line of 50 KB/s this comes within 3 s, while the user still reads the terms, which don't wait for it. Half of
 * it is React. The players and the recorder are 1.5 KB of it: a browser plays only right after a tap, which cannot wait
 * for their code.
 */
const LIMIT_KB = 140

/** Measures what a user has to download who opens the app for the first time and agrees to the terms. */
export async function run(): Promise<Figure[]> {
  const [service, browser] = await Promise.all([startService({ port: 0, quiet: true }), launchBrowser()])
  try {
    const page = await browser.newPage({ viewport: { width: 390, height: 844 } })
    const scripts: Promise<Buffer>[] = []
    page.on('response', (response) => {
      if (new URL(response.url()).pathname.endsWith('.js')) scripts.push(response.body())
    })
    await page.goto(service.url)
    await page.getByRole('button', { name: '同意', exact: true }).click()
    await page.getByRole('button', { name: '手机号登录' }).waitFor()
    await page.waitForLoadState('networkidle')
    const sizes = (await Promise.all(scripts)).map((script) => gzipSync(script).length)
    const total = sizes.reduce((sum, size) => sum + size, 0) / 1000
    return [{ name: 'JavaScript of the login page, compressed', value: total, unit: 'KB', limit: LIMIT_KB }]
  } finally {
    await browser.close()
    await service.close()
  }
}
