import { wavOf } from '~/platform/browser/audio/wavOf'
import { SeededRandom } from './random'

/** How long each person's voice sign is. */
export const VOICE_SECONDS = 6

const RATE = 16_000
const scale = [220, 247.5, 293.3, 330, 391.1, 440, 495, 586.7]

/** Makes a hummed tune as a WAV file: the voice sign of a person. */
export function hum(seed: number, seconds: number): Uint8Array {
  const random = new SeededRandom(seed)
  const samples = new Float32Array(RATE * seconds)
  const noteLength = RATE * 0.5
  for (let start = 0; start < samples.length; start += noteLength) {
    const frequency = random.pick(scale)
    for (let i = 0; i < noteLength && start + i < samples.length; i++) {
      const time = i / RATE
      const phase = 2 * Math.PI * frequency * time + 0.3 * Math.sin(2 * Math.PI * 5 * time)
      const loudness = Math.sin((Math.PI * i) / noteLength) * 0.35
      samples[start + i] = loudness * (0.8 * Math.sin(phase) + 0.2 * Math.sin(2 * phase))
    }
  }
  return new Uint8Array(wavOf(samples, RATE))
}
