import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { build } from 'vite'
import { StaticFiles } from '../../service/StaticFiles'
import { listen } from './listen'

/** Serves a page with only a React button, built and served like the app. */
export async function openBarePage() {
  const folder = await mkdtemp(join(tmpdir(), 'bare-'))
  const root = fileURLToPath(new URL('../pages/bare', import.meta.url))
  await build({
    root,
    configFile: 'vite.config.ts',
    publicDir: false,
    logLevel: 'error',
    build: { outDir: folder },
  })
  const files = new StaticFiles(folder)
  const { url, close } = await listen((request, response) => {
    files.serve(request, response, request.url ?? '/').catch(() => response.writeHead(404).end())
  })
  return {
    url,
    async close() {
      close()
      await rm(folder, { recursive: true })
    },
  }
}
