import { SourceMap } from 'node:module'
import { build, type Rolldown } from 'vite'
import { expect, test } from 'vitest'
import { readAtOnce } from './readAtOnce'

test('the source map of a page names the line that has failed', async () => {
  const page = { name: 'page', resolveId: (id: string) => id, load: () => '// A page\n\nthrow new Error()' }
  const { output } = (await build({
    configFile: false,
    plugins: [page, readAtOnce()],
    build: { write: false, sourcemap: 'hidden', rolldownOptions: { input: 'page.js' } },
    logLevel: 'error',
  })) as Rolldown.RolldownOutput
  const [{ code }, map] = output
  const lines = code.split('\n')
  expect(lines[0]).toContain('allFunctionsCalledOnLoad')
  const sources = new SourceMap(JSON.parse(map?.type === 'asset' ? String(map.source) : ''))
  const failed = lines.findIndex((line) => line.startsWith('throw'))
  expect(sources.findOrigin(failed + 1, 1)).toMatchObject({ lineNumber: 3 })
})
