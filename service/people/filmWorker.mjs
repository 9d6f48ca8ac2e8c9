// Films drawings on a thread of its own: the encoder keeps the thread busy, and it wants to hear of all failures of
// its process.
import { parentPort } from 'node:worker_threads'
import encoders from 'h264-mp4-encoder'
import {
  ALL_FORMATS,
  BufferSource,
  BufferTarget,
  EncodedAudioPacketSource,
  EncodedPacketSink,
  EncodedVideoPacketSource,
  Input,
  Mp4OutputFormat,
  Output,
} from 'mediabunny'
import sharp from 'sharp'
import { mp3 } from '../../art/sounds/synth.mjs'

/** So many pictures are drawn side by side. */
const AT_ONCE = 8

async function filmPictures({ pictures, perSecond, width, height }) {
  const encoder = await encoders.createH264MP4Encoder()
  Object.assign(encoder, { width, height, frameRate: perSecond, quantizationParameter: 24, speed: 6 })
  encoder.initialize()
  const draw = (picture) => sharp(Buffer.from(picture)).resize(width, height).ensureAlpha().raw().toBuffer()
  const drawFrom = (first) => Promise.all(pictures.slice(first, first + AT_ONCE).map(draw))
  let next = drawFrom(0)
  for (let first = 0; first < pictures.length; first += AT_ONCE) {
    const frames = await next
    // Other threads draw while this one encodes.
    next = drawFrom(first + AT_ONCE)
    for (const frame of frames) encoder.addFrameRgba(frame)
  }
  encoder.finalize()
  const film = encoder.FS.readFile(encoder.outputFilename)
  encoder.delete()
  return film
}

const open = (bytes) => new Input({ source: new BufferSource(bytes), formats: ALL_FORMATS })

/** Puts film and tune into one file, with its table of contents first, so that it plays while it loads. */
async function join(film, sound, perSecond) {
  const target = new BufferTarget()
  const output = new Output({ format: new Mp4OutputFormat({ fastStart: 'in-memory' }), target })
  const ways = [
    [await open(film).getPrimaryVideoTrack(), new EncodedVideoPacketSource('avc')],
    [await open(sound).getPrimaryAudioTrack(), new EncodedAudioPacketSource('mp3')],
  ]
  output.addVideoTrack(ways[0][1], { frameRate: perSecond })
  output.addAudioTrack(ways[1][1])
  await output.start()
  for (const [track, source] of ways) {
    const decoderConfig = await track.getDecoderConfig()
    for await (const packet of new EncodedPacketSink(track).packets()) {
      await source.add(packet, { decoderConfig })
    }
  }
  await output.finalize()
  return new Uint8Array(target.buffer)
}

parentPort.on('message', async (order) => {
  parentPort.postMessage(await join(await filmPictures(order), mp3(order.tune), order.perSecond))
})
