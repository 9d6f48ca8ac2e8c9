import { readFile } from 'node:fs/promises'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { extname, resolve } from 'node:path'
import type { Page } from 'playwright-core'
import { build, type Rolldown } from 'vite'
import { launchBrowser } from '../../scripts/browser.mjs'

const publicFolder = resolve('public')
const types: Record<string, string> = { '.png': 'image/png', '.webp': 'image/webp', '.svg': 'image/svg+xml' }
const portrait =
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 40"><rect width="40" height="40" fill="#fc8"/></svg>'

/** Shows a page of this folder at phone size in a real browser, bundled as the app is, with its pictures. */
export async function withBenchPage<T>(name: string, measure: (page: Page) => Promise<T>): Promise<T> {
  const [script, style] = await bundle(name)
  const html = `<!doctype html><style>${style}</style><div id="root"></div><script type="module">${script}</script>`
  const server = createServer(async ({ url = '/' }, response) => {
    if (url === '/') return response.setHeader('content-type', 'text/html; charset=utf-8').end(html)
    const file = url === '/portrait.svg' ? portrait : await readFile(publicFolder + url).catch(() => null)
    response.setHeader('content-type', types[extname(url)] ?? 'text/plain')
    if (file === null) response.statusCode = 404
    else response.setHeader('cache-control', 'max-age=3600')
    response.end(file ?? '')
  })
  await new Promise<void>((listening) => server.listen(0, '127.0.0.1', listening))
  const browser = await launchBrowser()
  try {
    const page = await browser.newPage({ viewport: { width: 390, height: 844 } })
    await page.goto(`http://127.0.0.1:${(server.address() as AddressInfo).port}/`)
    return await measure(page)
  } finally {
    await browser.close()
    server.close()
  }
}

async function bundle(name: string): Promise<[script: string, style: string]> {
  const { output } = (await build({
    logLevel: 'error',
    build: {
      write: false,
      copyPublicDir: false,
      cssCodeSplit: false,
      rolldownOptions: {
        input: new URL(`./${name}.tsx`, import.meta.url).pathname,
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
