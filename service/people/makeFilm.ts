import { FILM } from '../../art/people/film'
import { inWorker } from '../inWorker'
import { SeededRandom } from './random'

const film = inWorker(new URL('./filmWorker.mjs', import.meta.url))

/**
 * Makes a film of the drawings that `draw` gives for moments from 0 to 1, with a tune: an MP4 that can play in a loop.
 */
export const makeFilm = (seed: number, draw: (at: number) => string, size = FILM): Promise<Uint8Array> =>
  film(() => {
    const length = size.seconds * size.perSecond
    const pictures = Array.from({ length }, (_, at) => draw(at / length))
    return { ...size, pictures, tune: tuneOf(seed, size.seconds) }
  })

const scale = [60, 62, 64, 67, 69, 72, 74, 76]

function tuneOf(seed: number, seconds: number) {
  const random = new SeededRandom(seed)
  const melody = Array.from({ length: seconds * 2 }, (_, at) => [at / 2, random.pick(scale), 1])
  const bass = Array.from({ length: seconds }, (_, at) => [at, random.pick([48, 52, 55]), 0.6])
  return { seconds, instrument: 'soft', notes: [...melody, ...bass] }
}
