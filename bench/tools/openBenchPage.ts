import { resolve } from 'node:path'
import { fileURLToPath } from 'node:url'
import type { Page } from 'playwright-core'
import { build, type Rolldown } from 'vite'
import { launchBrowser } from '../../scripts/browser.mjs'
import { StaticFiles } from '../../service/StaticFiles'
import { listen } from './listen'

const portrait =
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 40"><rect width="40" height="40" fill="#fc8"/></svg>'

/** Shows a page of bench/pages/ at phone size in a real browser, bundled as the app is, with its pictures. */
export async function withBenchPage<T>(name: string, measure: (page: Page) => Promise<T>): Promise<T> {
  const html = await benchPage(name)
  const pictures = new StaticFiles(resolve('public'))
  const server = await listen((request, response) => {
    const { url = '/' } = request
    if (url === '/') response.setHeader('content-type', 'text/html; charset=utf-8').end(html)
    else if (url === '/portrait.svg') response.setHeader('content-type', 'image/svg+xml').end(portrait)
    else pictures.serve(request, response, url).catch(() => response.writeHead(404).end())
  })
  const browser = await launchBrowser()
  try {
    const page = await browser.newPage({ viewport: { width: 390, height: 844 } })
    await page.goto(server.url)
    return await measure(page)
  } finally {
    await browser.close()
    server.close()
  }
}

/** Gives the whole page as one text, with its script and styles. */
async function benchPage(name: string): Promise<string> {
  const [script, style] = await bundle(name)
  return `<!doctype html><style>${style}</style><div id="root"></div><script type="module">${script}</script>`
}

async function bundle(name: string): Promise<[script: string, style: string]> {
  const { output } = (await build({
    logLevel: 'error',
    build: {
      write: false,
      copyPublicDir: false,
      cssCodeSplit: false,
      rolldownOptions: {
        input: fileURLToPath(new URL(`../pages/${name}.tsx`, import.meta.url)),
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
