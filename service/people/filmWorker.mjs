// Makes films of drawings, on a thread of its own: the encoder keeps the thread busy, and listens for all failures of
// its process.
import { parentPort } from 'node:worker_threads'
import sharp from 'sharp'
import { encodeFilm } from '../../art/films/encodeFilm.mjs'
import { mp3 } from '../../art/sounds/synth.mjs'

/** How many pictures are drawn at the same time. */
const AT_ONCE = 8

async function* drawn({ pictures, width, height }) {
  const draw = (picture) => sharp(Buffer.from(picture)).resize(width, height).ensureAlpha().raw().toBuffer()
  const drawFrom = (first) => Promise.all(pictures.slice(first, first + AT_ONCE).map(draw))
  let next = drawFrom(0)
  for (let first = 0; first < pictures.length; first += AT_ONCE) {
    const done = await next
    // Other threads draw the next pictures while this thread encodes.
    next = drawFrom(first + AT_ONCE)
    yield* done
  }
}

parentPort.on('message', async (order) => {
  parentPort.postMessage(await encodeFilm(drawn(order), { ...order, sound: mp3(order.tune) }))
})
