import { SeededRandom } from './random'

const RATE = 16_000
const scale = [220, 247.5, 293.3, 330, 391.1, 440, 495, 586.7]

/** A hummed tune of a few seconds as a WAV file: the voice signature of a person. */
export function hum(seed: number, seconds: number): Uint8Array {
  const random = new SeededRandom(seed)
  const samples = new Int16Array(RATE * seconds)
  const noteLength = RATE * 0.5
  for (let start = 0; start < samples.length; start += noteLength) {
    const frequency = random.pick(scale)
    for (let i = 0; i < noteLength && start + i < samples.length; i++) {
      const time = i / RATE
      const phase = 2 * Math.PI * frequency * time + 0.3 * Math.sin(2 * Math.PI * 5 * time)
      const loudness = Math.sin((Math.PI * i) / noteLength) * 0.35
      samples[start + i] = 32767 * loudness * (0.8 * Math.sin(phase) + 0.2 * Math.sin(2 * phase))
    }
  }
  const file = Buffer.alloc(44 + samples.byteLength)
  file.write('RIFF', 0)
  file.writeUInt32LE(36 + samples.byteLength, 4)
  file.write('WAVEfmt ', 8)
  file.writeUInt32LE(16, 16)
  file.writeUInt16LE(1, 20)
  file.writeUInt16LE(1, 22)
  file.writeUInt32LE(RATE, 24)
  file.writeUInt32LE(RATE * 2, 28)
  file.writeUInt16LE(2, 32)
  file.writeUInt16LE(16, 34)
  file.write('data', 36)
  file.writeUInt32LE(samples.byteLength, 40)
  Buffer.from(samples.buffer).copy(file, 44)
  return file
}
