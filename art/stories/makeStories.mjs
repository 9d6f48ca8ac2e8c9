// This file reads the stories aloud that have changed since the last time. `npm start` calls it, and so does the local
// service before it serves the files.
import { createHash } from 'node:crypto'
import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync } from 'node:fs'
import { availableParallelism } from 'node:os'
import { basename } from 'node:path'
import { fileURLToPath } from 'node:url'
import { Worker } from 'node:worker_threads'
import { stories } from './index.mjs'

const folder = fileURLToPath(new URL('../../node_modules/.cache/stories/', import.meta.url))
const makers = ['tellStory', 'voice', 'covers', 'storyWorker', '../sounds/synth', '../style', '../glyphs']
  .map((name) => readFileSync(new URL(`./${name}.mjs`, import.meta.url)))
  .join()

/** The path of a story's files without their extension: .mp3, .webp, and .json with its length and subtitles. */
export const storyFile = (story) => {
  const hash = createHash('sha1').update(makers + JSON.stringify(story))
  return `${folder}${story.id}-${hash.digest('hex').slice(0, 12)}`
}

/** Makes the files of stories that have none yet. Gives how many there were. */
export async function makeStories() {
  const missing = stories
    .map((story) => ({ story, file: storyFile(story) }))
    .filter(({ file }) => !existsSync(`${file}.json`))
  const count = missing.length
  mkdirSync(folder, { recursive: true })
  const workers = Array.from({ length: Math.min(availableParallelism(), count) }, () => tellAll(missing))
  await Promise.all(workers)
  if (count > 0) removeOld()
  return count
}

function removeOld() {
  const current = new Set(stories.map((story) => basename(storyFile(story))))
  for (const name of readdirSync(folder))
    if (!current.has(name.split('.')[0])) rmSync(folder + name, { force: true })
}

/** Starts a worker that makes the files of one story after the other, until no story is left. */
function tellAll(missing) {
  const worker = new Worker(new URL('./storyWorker.mjs', import.meta.url))
  return new Promise((resolve, reject) => {
    const next = () => {
      const job = missing.pop()
      if (job) worker.postMessage(job)
      else resolve(worker.terminate())
    }
    worker.on('message', next)
    worker.once('error', reject)
    next()
  })
}
