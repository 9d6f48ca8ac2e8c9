// Renders the drawn sources in art/ to the files that the app loads. Skips what is up to date.
import { createHash } from 'node:crypto'
import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs'
import { availableParallelism } from 'node:os'
import { dirname } from 'node:path'
import { fileURLToPath } from 'node:url'

/** Pictures below this size aren't worth a second try, in bytes. */
const SMALL = 2000

const root = fileURLToPath(new URL('../../', import.meta.url))
const target = (name) => `${root}public/${name}`
const recordFile = `${root}node_modules/.cache/assets.json`

const hash = (text) => createHash('sha1').update(text).digest('base64')

/**
 * Gives a hash that changes with every edit of a source or of this script, and with the edition, whose colours the
 * pictures have.
 */
function readSources() {
  const drawn = readdirSync(`${root}art`, { recursive: true }).filter((name) => name.endsWith('.mjs'))
  return hash(
    [fileURLToPath(import.meta.url), ...drawn.sort().map((name) => `${root}art/${name}`)]
      .map((file) => `${file}${statSync(file).mtimeMs}`)
      .join() + process.env.VITE_EDITION,
  )
}

/** Reads what stands in public/: a hash of the sources, and a hash of each file's content before its encoding. */
function readRecord() {
  try {
    return JSON.parse(readFileSync(recordFile, 'utf8'))
  } catch {
    return { sources: '', files: {} }
  }
}

async function encode(asset) {
  if (asset.json) return JSON.stringify(asset.json)
  if (asset.sound) return (await import('../../art/sounds/synth.mjs')).mp3(asset.sound)
  if (asset.wall) return (await import('../../art/films/loginFilm.mjs')).drawDarkWall()
  const { default: sharp } = await import('sharp')
  if (asset.frames) {
    const frames = await Promise.all(asset.frames.map((svg) => sharp(Buffer.from(svg)).png().toBuffer()))
    return sharp(frames, { join: { animated: true } })
      .webp({ quality: 88, effort: 2, loop: 0, delay: asset.delay })
      .toBuffer()
  }
  return encodePicture(sharp(Buffer.from(asset.svg)))
}

/**
 * Encodes a picture as PNG or WebP. Soft pictures need a tenth of the space as WebP; crisp ones gain little and would
 * lose their edges. The name says nothing of the format: browsers look into the file.
 */
async function encodePicture(picture) {
  const png = await picture.clone().png({ palette: true, quality: 95, dither: 0.6, effort: 4 }).toBuffer()
  if (png.length < SMALL) return png
  const webp = await picture
    .webp({ quality: 88, alphaQuality: 95, effort: 5, smartSubsample: true })
    .toBuffer()
  return webp.length < png.length * 0.6 ? webp : png
}

async function render(sources, known) {
  const { assets } = await import('../../art/assets.mjs')
  const encoders = hash(
    readFileSync(fileURLToPath(import.meta.url)) + readFileSync(`${root}art/sounds/synth.mjs`),
  )
  const files = Object.fromEntries(
    Object.entries(assets).map(([name, asset]) => [name, hash(encoders + JSON.stringify(asset))]),
  )
  for (const name of Object.keys(known)) if (!(name in files)) rmSync(target(name), { force: true })

  // Some pictures have several names, and are encoded once.
  const encoded = new Map()
  const encodeOnce = (name) => {
    if (!encoded.has(files[name])) encoded.set(files[name], encode(assets[name]))
    return encoded.get(files[name])
  }
  const stale = Object.keys(files).filter((name) => known[name] !== files[name] || !existsSync(target(name)))
  const count = stale.length
  const work = async () => {
    for (let name = stale.pop(); name; name = stale.pop()) {
      mkdirSync(dirname(target(name)), { recursive: true })
      writeFileSync(target(name), await encodeOnce(name))
    }
  }
  await Promise.all(Array.from({ length: availableParallelism() }, work))
  mkdirSync(dirname(recordFile), { recursive: true })
  writeFileSync(recordFile, JSON.stringify({ sources, files }))
  if (count > 0) console.log(`${count} pictures, animations and sounds made`)
}

const sources = readSources()
const record = readRecord()
const complete =
  record.sources === sources && Object.keys(record.files).every((name) => existsSync(target(name)))
if (!complete) await render(sources, record.files ?? {})

// The rest is for the local service, which makes itself what is missing.
if (process.argv.includes('--only-app')) process.exit()

const { makeStories } = await import('../../art/stories/makeStories.mjs')
const told = await makeStories()
if (told > 0) console.log(`${told} stories told`)

const { makeVoices } = await import('../../art/calls/makeVoices.mjs')
const read = await makeVoices()
if (read > 0) console.log(`${read} lines of calls read aloud`)

const { makeLoginFilm } = await import('../../art/films/loginFilm.mjs')
if ((await makeLoginFilm()) > 0) console.log('The film behind the log-in made')
