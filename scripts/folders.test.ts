import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { dirname, join } from 'node:path/posix'
import { expect, test } from 'vitest'

/** The folders of src/ from the bottom up: each may import from those before it. */
const folders = [
  ...['platform', 'core', 'net', 'ui', 'navigation'],
  ...['media', 'account', 'im', 'wallet', 'social', 'gift', 'call', 'home', 'feed', 'chat', 'ai'],
  ...['profile', 'settings', 'app'],
]

const files = readdirSync('src', { recursive: true, encoding: 'utf8' })
  .map((file) => file.replaceAll('\\', '/'))
  .filter((file) => /\.tsx?$/.test(file))
const textOf = new Map(files.map((file) => [file, readFileSync(`src/${file}`, 'utf8')]))

test('a folder imports only from those below it, and what features offer in their public.ts', () => {
  const upward = files
    .filter((file) => !file.startsWith('testing/'))
    .flatMap((file) => {
      const own = folders.indexOf(file.split('/')[0] ?? '')
      expect(own, `${file} is in a folder without a place in this list`).toBeGreaterThanOrEqual(0)
      const above = folders.slice(own + 1)
      const imports = textOf.get(file)?.matchAll(/'~\/(\w+)\/([\w/-]+)/g) ?? []
      return (
        [...imports]
          .filter(([, folder = '', rest = '']) => above.includes(folder) && rest !== 'public')
          // The stand-ins for a folder's tests may be used by the tests of all others.
          .filter(([, , rest = '']) => !/^test[A-Z]/.test(rest))
          .map(([path]) => `${file}: ${path}`)
      )
    })
  expect(upward).toEqual([])
})

/** The files that a file needs to run. Types, and code that is fetched later, don't count. */
function importsOf(file: string, text = textOf.get(file)): string[] {
  const statements = text?.matchAll(/^(?:import|export) (?!type )(?:[^'"]*? from )?'([.~][^']+)'/gm)
  return [...(statements ?? [])].flatMap(([, path = '']) => {
    const target = path.startsWith('~/') ? path.slice(2) : join(dirname(file), path)
    return [`${target}.ts`, `${target}.tsx`].filter((one) => textOf.has(one) || existsSync(`src/${one}`))
  })
}

test('the local service needs no file with styles, which Node.js cannot load', () => {
  const service = readdirSync('service', { recursive: true, encoding: 'utf8' })
    .map((file) => `../service/${file.replaceAll('\\', '/')}`)
    .filter((file) => file.endsWith('.ts') && !/\.test\.ts$|\/test[A-Z]/.test(file))
  const needed = new Set(service.flatMap((file) => importsOf(file, readFileSync(`src/${file}`, 'utf8'))))
  for (const file of needed) for (const next of importsOf(file)) needed.add(next)
  expect([...needed].filter((file) => textOf.get(file)?.includes(".css'"))).toEqual([])
})

test('only tests import from testing, which may know everything', () => {
  const isTest = (file: string) => /^testing\/|\.test\.tsx?$|\/test[A-Z]\w*\.ts$/.test(file)
  const others = files.filter((file) => !isTest(file) && textOf.get(file)?.includes("'~/testing/"))
  expect(others).toEqual([])
})

test('no file needs itself', () => {
  const done = new Set<string>()
  const cycles: string[] = []
  const visit = (file: string, way: readonly string[]) => {
    const at = way.indexOf(file)
    if (at >= 0) cycles.push([...way.slice(at), file].join(' → '))
    if (at >= 0 || done.has(file)) return
    for (const next of importsOf(file)) visit(next, [...way, file])
    done.add(file)
  }
  for (const file of files) visit(file, [])
  expect(cycles).toEqual([])
})
