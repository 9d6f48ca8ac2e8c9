// Renders the drawn sources in art/ to the files that the app loads. Skips what is up to date.
import { createHash } from 'node:crypto'
import { existsSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { availableParallelism } from 'node:os'
import { dirname } from 'node:path'
import { fileURLToPath } from 'node:url'
import { assets } from '../../art/assets.mjs'

const root = fileURLToPath(new URL('../../', import.meta.url))
const target = (name) => `${root}public/${name}`
const record = `${root}node_modules/.cache/assets.json`

// A change of the encoders below calls for a new number, since the sources don't show it.
const encoding = 1

const hash = (asset) =>
  createHash('sha1')
    .update(`${encoding}${JSON.stringify(asset)}`)
    .digest('base64')

function readRecord() {
  try {
    return JSON.parse(readFileSync(record, 'utf8'))
  } catch {
    return {}
  }
}

async function encode(name, asset) {
  if (asset.json) return JSON.stringify(asset.json)
  if (asset.sound) return (await import('../../art/sounds/synth.mjs')).mp3(asset.sound)
  const { default: sharp } = await import('sharp')
  const image = asset.frames
    ? sharp(await Promise.all(asset.frames.map((svg) => sharp(Buffer.from(svg)).png().toBuffer())), {
        join: { animated: true },
      })
    : sharp(Buffer.from(asset.svg))
  if (name.endsWith('.webp'))
    return image.webp({ quality: 88, effort: 2, loop: 0, delay: asset.delay }).toBuffer()
  return image.png({ compressionLevel: 9 }).toBuffer()
}

const known = readRecord()
const wanted = Object.fromEntries(Object.entries(assets).map(([name, asset]) => [name, hash(asset)]))
const stale = Object.keys(wanted).filter((name) => known[name] !== wanted[name] || !existsSync(target(name)))

for (const name of Object.keys(known)) if (!(name in wanted)) rmSync(target(name), { force: true })

async function work() {
  for (let name = stale.pop(); name; name = stale.pop()) {
    const file = target(name)
    mkdirSync(dirname(file), { recursive: true })
    writeFileSync(file, await encode(name, assets[name]))
  }
}

if (stale.length > 0) {
  const count = stale.length
  await Promise.all(Array.from({ length: availableParallelism() }, work))
  mkdirSync(dirname(record), { recursive: true })
  writeFileSync(record, JSON.stringify(wanted))
  console.log(`${count} pictures, animations and sounds made`)
}
