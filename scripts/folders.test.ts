import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'

/** From the bottom up. */
const folders = [
  ...['platform', 'core', 'net', 'ui', 'navigation'],
  ...['media', 'account', 'im', 'wallet', 'social', 'call', 'gift', 'home', 'chat', 'profile', 'settings'],
  'app',
]

test('a folder imports only from those below it', () => {
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter((file) =>
    /\.tsx?$/.test(file),
  )
  const upward = files.flatMap((file) => {
    const own = folders.indexOf(file.split(/[\\/]/)[0] ?? '')
    expect(own, `${file} is in a folder without a place in this list`).toBeGreaterThanOrEqual(0)
    const above = folders.slice(own + 1)
    const imports = readFileSync(`src/${file}`, 'utf8').matchAll(/'~\/(\w+)\//g)
    return [...imports]
      .filter(([, folder = '']) => above.includes(folder))
      .map(([path]) => `${file}: ${path}`)
  })
  expect(files.length).toBeGreaterThan(0)
  expect(upward).toEqual([])
})
