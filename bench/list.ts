import type { Rolldown } from 'vite'
import { build } from 'vite'
import { launchBrowser } from '../scripts/browser.mjs'
import type {} from './pages/longList'

/** Scrolls through 10,000 rows in a real browser. */
export async function run(): Promise<{ name: string; value: number; unit: string; limit: number }[]> {
  const [script, style] = await bundle()
  const browser = await launchBrowser()
  try {
    const page = await browser.newPage({ viewport: { width: 390, height: 844 } })
    await page.route('http://bench.local/', (route) =>
      route.fulfill({
        contentType: 'text/html',
        body: `<!doctype html><style>${style}</style><div id="root"></div><script type="module">${script}</script>`,
      }),
    )
    await page.goto('http://bench.local/')
    await page.waitForSelector('[data-row]')
    const { rows, frames } = await page.evaluate(() => window.measure())
    frames.sort((a, b) => a - b)
    return [
      { name: 'Rows in the document, of 10,000', value: rows, unit: 'rows', limit: 60 },
      { name: 'Longest frame while scrolling them', value: frames.at(-1) ?? 0, unit: 'ms', limit: 50 },
    ]
  } finally {
    await browser.close()
  }
}

async function bundle(): Promise<[script: string, style: string]> {
  const { output } = (await build({
    logLevel: 'error',
    build: {
      write: false,
      copyPublicDir: false,
      cssCodeSplit: false,
      rolldownOptions: {
        input: new URL('./pages/longList.tsx', import.meta.url).pathname,
        output: { codeSplitting: false },
      },
    },
  })) as Rolldown.RolldownOutput
  const text = (end: string) =>
    output
      .filter((file) => file.fileName.endsWith(end))
      .map((file) => (file.type === 'chunk' ? file.code : String(file.source)))
      .join('\n')
  return [text('.js').replaceAll('</script', '<\\/script'), text('.css')]
}
