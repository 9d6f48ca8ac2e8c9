// This file reads the lines of calls aloud, and reads a line again only when it has changed. `npm start` calls it,
// and so does the local service before it serves the files.
import { createHash } from 'node:crypto'
import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { lines } from './lines.mjs'
import { loud } from './loud.mjs'

const folder = fileURLToPath(new URL('../../node_modules/.cache/calls/', import.meta.url))
const speaker = readFileSync(new URL('../stories/voice.mjs', import.meta.url))
const KILOBITS = 40

const nameOf = (voice, line) =>
  `${voice}-${createHash('sha1').update(speaker).update(line).digest('hex').slice(0, 12)}.mp3`

/** The files of each voice, in the order of the lines. */
export const voiceFiles = Object.fromEntries(
  Object.entries(lines).map(([voice, text]) => [
    voice,
    text
      .trim()
      .split('\n')
      .map((line) => ({ line, name: nameOf(voice, line) })),
  ]),
)

export const voicePath = (name) => folder + name

/** Reads the lines aloud that have no file yet. Gives how many there were. */
export async function makeVoices() {
  mkdirSync(folder, { recursive: true })
  const wanted = Object.entries(voiceFiles).flatMap(([voice, files]) =>
    files.map((file) => ({ voice, ...file })),
  )
  const missing = wanted.filter(({ name }) => !existsSync(voicePath(name)))
  if (missing.length === 0) return 0
  const [{ speak, RATE }, { encodeMp3 }] = await Promise.all([
    import('../stories/voice.mjs'),
    import('../sounds/synth.mjs'),
  ])
  // The speaking program is started for each line, and each time listens for failures of its process.
  process.setMaxListeners(0)
  for (const { voice, line, name } of missing) {
    const draft = `${voicePath(name)}.${process.pid}`
    writeFileSync(draft, encodeMp3(loud(await speak(line, voice)), KILOBITS, RATE))
    renameSync(draft, voicePath(name))
  }
  return missing.length
}
