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

const open = (bytes) => new Input({ source: new BufferSource(bytes), formats: ALL_FORMATS })

/** Makes an MP4 of pictures, which come one after the other as RGBA, and of an MP3 if there is one. */
export async function encodeFilm(pictures, { width, height, perSecond, quantizationParameter = 24, sound }) {
  const encoder = await encoders.createH264MP4Encoder()
  Object.assign(encoder, { width, height, frameRate: perSecond, quantizationParameter, speed: 6 })
  encoder.initialize()
  for await (const picture of pictures) encoder.addFrameRgba(picture)
  encoder.finalize()
  const film = encoder.FS.readFile(encoder.outputFilename)
  encoder.delete()
  return pack(film, sound, perSecond)
}

/** Puts film and sound into one file, with its table of contents first, so that it plays while it loads. */
async function pack(film, sound, frameRate) {
  const target = new BufferTarget()
  const output = new Output({ format: new Mp4OutputFormat({ fastStart: 'in-memory' }), target })
  const picture = new EncodedVideoPacketSource('avc')
  output.addVideoTrack(picture, { frameRate })
  const ways = [[await open(film).getPrimaryVideoTrack(), picture]]
  if (sound) {
    const tune = new EncodedAudioPacketSource('mp3')
    output.addAudioTrack(tune)
    ways.push([await open(sound).getPrimaryAudioTrack(), tune])
  }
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
