import { mkdir, rm, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { pathToFileURL } from 'node:url'
import { build, type Plugin, type Rolldown } from 'vite'

const MARK = '<!-- written by scripts/firstPage.ts -->'
const folder = join('node_modules', '.cache')

/**
 * Draws the first page of the very first start into index.html, so that it stands before the app's code has come.
 * The development server leaves it out.
 */
export function writeFirstPage(): Plugin {
  return {
    name: 'first-page',
    apply: 'build',
    transformIndexHtml: {
      order: 'pre',
      async handler(html) {
        if (!html.includes(MARK)) return html
        const page = await drawFirstPage()
        return html.replace(MARK, () => page.html).replace('</head>', `<style>${page.style}</style></head>`)
      },
    },
  }
}

/** Bundles the views for Node.js and has them drawn there. */
async function drawFirstPage(): Promise<{ html: string; style: string }> {
  const { output } = (await build({
    logLevel: 'error',
    build: { ssr: 'src/app/start/drawFirstPage.tsx', write: false, copyPublicDir: false },
  })) as Rolldown.RolldownOutput
  const file = join(folder, `drawFirstPage-${Date.now()}.mjs`)
  await mkdir(folder, { recursive: true })
  await writeFile(file, output[0].code)
  try {
    return (await import(pathToFileURL(file).href)).drawFirstPage()
  } finally {
    await rm(file)
  }
}
