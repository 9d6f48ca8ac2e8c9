import { createMp3Encoder } from 'wasm-media-encoders'

const encoder = await createMp3Encoder()

const RATE = 44100

// The overtones of each instrument: how high they are, how loud, and how quickly they fade, in halvings a second.
const instruments = {
  bell: [
    [1, 1, 4],
    [2.01, 0.35, 6],
    [3.02, 0.16, 9],
    [5.4, 0.06, 14],
  ],
  wood: [
    [1, 1, 9],
    [3.93, 0.28, 22],
    [9.2, 0.06, 40],
  ],
  soft: [
    [1, 1, 5],
    [2, 0.18, 8],
  ],
  /** A soft instrument, which lies under a voice. */
  pad: [
    [1, 1, 0.9],
    [1.003, 0.8, 0.9],
    [2, 0.12, 1.6],
  ],
}

const pitch = (note) => 440 * 2 ** ((note - 69) / 12)

/** Plays notes of [second, MIDI note, loudness]. `echo` gives the tones a small room; `attack` is in seconds. */
export function play({ seconds, instrument, notes, echo = 0.22, attack = 0.004 }, rate = RATE) {
  const sound = new Float32Array(Math.ceil(seconds * rate))
  for (const [at, note, loudness = 1] of notes) {
    for (const [overtone, level, fade] of instruments[instrument]) {
      const step = (2 * Math.PI * pitch(note) * overtone) / rate
      const start = Math.round(at * rate)
      const length = Math.min(sound.length - start, Math.round((10 / fade) * rate))
      const decay = 2 ** (-fade / rate)
      let volume = loudness * level
      for (let i = 0; i < length; i++) {
        sound[start + i] += Math.sin(step * i) * volume * Math.min(1, i / (attack * rate))
        volume *= decay
      }
    }
  }
  const delay = Math.round(0.11 * rate)
  for (let i = delay; i < sound.length; i++) sound[i] += sound[i - delay] * echo
  return sound
}

/** Encodes samples from -1 to 1 as an MP3 file. */
export function encodeMp3(sound, kilobits, rate = RATE) {
  encoder.configure({ sampleRate: rate, channels: 1, bitrate: kilobits })
  // The encoder keeps each part in its own memory, and overwrites it with the next part.
  return Buffer.concat([Buffer.from(encoder.encode([sound])), Buffer.from(encoder.finalize())])
}

/** Plays a tune, and gives it as an MP3 file. */
export function mp3(tune) {
  const sound = play(tune)
  const peak = sound.reduce((most, value) => Math.max(most, Math.abs(value)), 0)
  const fadeOut = 0.05 * RATE
  return encodeMp3(
    sound.map((value, i) => (value / peak) * 0.8 * Math.min(1, (sound.length - i) / fadeOut)),
    96,
  )
}
