import { once } from 'node:events'
import { Worker } from 'node:worker_threads'
import { FILM } from '../../art/people/film'
import { SeededRandom } from './random'

const PICTURES = FILM.seconds * FILM.perSecond

/** Stays for the next film: to start it takes as long as to make one. */
let worker: Worker | null = null
let last: Promise<unknown> = Promise.resolve()

/** Films what is drawn for moments from 0 to 1, with a tune to it: an MP4 that can be played in a loop. */
export function makeFilm(seed: number, draw: (at: number) => string): Promise<Uint8Array> {
  const film = last.then(() => {
    const pictures = Array.from({ length: PICTURES }, (_, at) => draw(at / PICTURES))
    return order({ ...FILM, pictures, tune: tuneOf(seed) })
  })
  last = film.catch(() => {})
  return film
}

async function order(film: object): Promise<Uint8Array> {
  worker ??= new Worker(new URL('./filmWorker.mjs', import.meta.url))
  const current = worker
  current.ref()
  try {
    current.postMessage(film)
    const [made] = await once(current, 'message')
    return made
  } catch (error) {
    worker = null
    throw error
  } finally {
    // While it waits it holds no process open.
    current.unref()
  }
}

const scale = [60, 62, 64, 67, 69, 72, 74, 76]

function tuneOf(seed: number) {
  const random = new SeededRandom(seed)
  const melody = Array.from({ length: FILM.seconds * 2 }, (_, at) => [at / 2, random.pick(scale), 1])
  const bass = Array.from({ length: FILM.seconds }, (_, at) => [at, random.pick([48, 52, 55]), 0.6])
  return { seconds: FILM.seconds, instrument: 'soft', notes: [...melody, ...bass] }
}
