import { randomUUID } from 'node:crypto'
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
import { FILM } from '../../art/people/film'
import { mp3 } from '../../art/sounds/synth.mjs'
import { SeededRandom } from './random'

const FRAMES = FILM.seconds * FILM.perSecond
/** So many pictures are drawn side by side; in between the service answers others. */
const AT_ONCE = 8

/** Films what is drawn for moments from 0 to 1, with a tune to it: an MP4 that can be played in a loop. */
export async function makeFilm(seed: number, draw: (at: number) => string): Promise<Uint8Array> {
  const video = await open(await filmPictures(draw)).getPrimaryVideoTrack()
  const audio = await open(playTune(seed)).getPrimaryAudioTrack()
  if (!video || !audio) throw new Error('A film has been made without pictures or sound')
  const target = new BufferTarget()
  // With its table of contents first, so that it plays while it loads.
  const output = new Output({ format: new Mp4OutputFormat({ fastStart: 'in-memory' }), target })
  const [pictures, sound] = [new EncodedVideoPacketSource('avc'), new EncodedAudioPacketSource('mp3')]
  output.addVideoTrack(pictures, { frameRate: FILM.perSecond })
  output.addAudioTrack(sound)
  await output.start()
  const [decoderConfig, soundConfig] = [await video.getDecoderConfig(), await audio.getDecoderConfig()]
  for await (const packet of new EncodedPacketSink(video).packets()) {
    await pictures.add(packet, { decoderConfig: decoderConfig ?? undefined })
  }
  for await (const packet of new EncodedPacketSink(audio).packets()) {
    await sound.add(packet, { decoderConfig: soundConfig ?? undefined })
  }
  await output.finalize()
  return new Uint8Array(target.buffer ?? [])
}

const open = (bytes: Uint8Array) => new Input({ source: new BufferSource(bytes), formats: ALL_FORMATS })

async function filmPictures(draw: (at: number) => string): Promise<Uint8Array> {
  const encoder = await encoders.createH264MP4Encoder()
  // All encoders write into the same memory.
  encoder.outputFilename = randomUUID()
  encoder.width = FILM.width
  encoder.height = FILM.height
  encoder.frameRate = FILM.perSecond
  encoder.quantizationParameter = 24
  encoder.speed = 6
  encoder.initialize()
  for (let first = 0; first < FRAMES; first += AT_ONCE) {
    const frames = Array.from({ length: Math.min(AT_ONCE, FRAMES - first) }, (_, i) =>
      sharp(Buffer.from(draw((first + i) / FRAMES)))
        .ensureAlpha()
        .raw()
        .toBuffer(),
    )
    for (const frame of await Promise.all(frames)) encoder.addFrameRgba(frame)
  }
  encoder.finalize()
  const bytes = encoder.FS.readFile(encoder.outputFilename)
  encoder.FS.unlink(encoder.outputFilename)
  encoder.delete()
  return bytes
}

const scale = [60, 62, 64, 67, 69, 72, 74, 76]

function playTune(seed: number): Uint8Array {
  const random = new SeededRandom(seed)
  const melody = Array.from({ length: FILM.seconds * 2 }, (_, at) => [at / 2, random.pick(scale), 1])
  const bass = Array.from({ length: FILM.seconds }, (_, at) => [at, random.pick([48, 52, 55]), 0.6])
  return mp3({ seconds: FILM.seconds, instrument: 'soft', notes: [...melody, ...bass] })
}
