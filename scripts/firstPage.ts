import { mkdir, rm, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { pathToFileURL } from 'node:url'
import { build, type Plugin, type Rolldown } from 'vite'

const MARK = '<!-- written by scripts/firstPage.ts -->'
const folder = join('node_modules', '.cache')

/**
 * Puts into index.html what the user sees before the app's code has come: the edition's name and description, the first
 * page of the very first start, and the script that shows it (`src/app/launch/launch.ts`). The development server
 * leaves all of this out.
 */
export function writeFirstPage(): Plugin[] {
  return [
    {
      name: 'first-page',
      apply: 'build',
      transformIndexHtml: {
        order: 'pre',
        async handler(html) {
          if (!html.includes(MARK)) return html
          const [page, launch] = await Promise.all([drawFirstPage(), bundle('src/app/launch/launch.ts')])
          return html
            .replace(MARK, () => page.html)
            .replace(/<title>.*<\/title>/, `<title>${page.title}</title>`)
            .replace(
              '</head>',
              `<meta name="description" content="${page.description}"><style>${page.style}</style></head>`,
            )
            .replace('</body>', () => `<script>${launch}</script></body>`)
        },
      },
    },
    {
      name: 'late-code',
      apply: 'build',
      transformIndexHtml: {
        order: 'post',
        handler: (html, { bundle }) =>
          // Pages of the measurements are built with this plugin too, and have no such script.
          html.includes('<div id="splash"')
            ? // The browser fetches the app's code at once, but runs it only when the script asks for it.
              html
                .replace(
                  /<script type="module" crossorigin src="([^"]+)"><\/script>/,
                  '<link rel="modulepreload" id="app-code" crossorigin href="$1">',
                )
                .replace('<div id="splash"', `$& data-styles="${stylesOf('main', bundle).join(' ')}"`)
                // Nothing is drawn before the first style sheet has come, so the page brings it along. The link keeps other
                // code from fetching it.
                .replace(/<link rel="stylesheet" crossorigin href="\/([^"]+)">/, (link, name) => {
                  const file = bundle?.[name]
                  if (file?.type !== 'asset') return link
                  return `<style>${file.source}</style>${link.replace(' ', ' disabled ')}`
                })
            : html,
      },
    },
  ]
}

/** Draws the first page: bundles its views for Node.js and runs them there. */
async function drawFirstPage(): Promise<Record<'title' | 'description' | 'html' | 'style', string>> {
  const file = join(folder, `drawFirstPage-${Date.now()}.mjs`)
  await mkdir(folder, { recursive: true })
  await writeFile(file, await bundle('src/app/start/drawFirstPage.tsx', true))
  try {
    return (await import(pathToFileURL(file).href)).drawFirstPage()
  } finally {
    await rm(file)
  }
}

/** Bundles a file with everything that it needs, as a script for a page, or with `ssr` as a module for Node.js. */
async function bundle(input: string, ssr = false): Promise<string> {
  const { output } = (await build({
    logLevel: 'error',
    build: {
      ssr,
      write: false,
      copyPublicDir: false,
      rolldownOptions: { input, output: { format: ssr ? 'es' : 'iife', codeSplitting: false } },
    },
  })) as Rolldown.RolldownOutput
  return output[0].code.trim()
}

/** The style sheets of a piece of the app's code, and of the pieces that it needs. */
function stylesOf(name: string, files: Rolldown.OutputBundle = {}): string[] {
  const styles = new Set<string>()
  const visited = new Set<string>()
  const visit = (fileName: string) => {
    const chunk = files[fileName]
    if (chunk?.type !== 'chunk' || chunk.isEntry || visited.has(fileName)) return
    visited.add(fileName)
    chunk.imports.forEach(visit)
    for (const style of chunk.viteMetadata?.importedCss ?? []) styles.add(`/${style}`)
  }
  for (const file of Object.values(files))
    if (file.type === 'chunk' && file.name === name) visit(file.fileName)
  return [...styles]
}
