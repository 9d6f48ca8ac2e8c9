import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { assets } from '../../art/assets.mjs'

test('every picture, animation and sound that the app names has been drawn', () => {
  const name = /(?:packages\/\w+\/)?assets\/(?:images|json|sounds)\/[\w./-]+\.(?:png|webp|json|mp3)/g
  const sources = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter(
    (file) => /\.(?:tsx?|css)$/.test(file) && !/\.test\.tsx?$/.test(file),
  )
  const missing = sources.flatMap((file) => {
    const used = readFileSync(`src/${file}`, 'utf8').match(name) ?? []
    return used.filter((path) => !(path in assets)).map((path) => `${file}: ${path}`)
  })
  expect(sources.length).toBeGreaterThan(0)
  expect(missing).toEqual([])
})
