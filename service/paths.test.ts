import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { startService } from './startService'

test('every path that the app calls has an answer here', async () => {
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter(
    (file) => /\.tsx?$/.test(file) && !/\.test\.tsx?$/.test(file),
  )
  const called = files.flatMap((file) => {
    const calls = readFileSync(`src/${file}`, 'utf8').matchAll(/\bpost(?:<[^(]*>)?\(\s*['"`]([^'"`]+)/g)
    return [...calls].map(([, path = '']) => ({ path, file }))
  })
  const service = await startService({ port: 0, quiet: true })
  const answered = new Set(service.paths)
  await service.close()
  expect(called.length).toBeGreaterThan(40)
  expect(called.filter(({ path }) => !answered.has(path))).toEqual([])
})
