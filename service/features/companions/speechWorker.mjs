// Reads texts aloud on a thread of its own: each sentence keeps a processor busy.
import { parentPort } from 'node:worker_threads'
import { loud } from '../../../art/calls/loud.mjs'
import { encodeMp3 } from '../../../art/sounds/synth.mjs'
import { RATE, speak } from '../../../art/stories/voice.mjs'

const KILOBITS = 40
const BREATH = new Float32Array(RATE * 0.3)

// The speaking program is started for each sentence, and each time listens for failures of its process.
process.setMaxListeners(0)

/** Makes a sound higher and quicker, or lower and slower. */
function atPitch(sound, pitch) {
  return Float32Array.from({ length: Math.floor(sound.length / pitch) }, (_, i) => {
    const at = i * pitch
    const before = sound[Math.floor(at)]
    const after = sound[Math.floor(at) + 1] ?? before
    return before + (after - before) * (at % 1)
  })
}

function join(parts) {
  const whole = new Float32Array(parts.reduce((sum, part) => sum + part.length, 0))
  let at = 0
  for (const part of parts) {
    whole.set(part, at)
    at += part.length
  }
  return whole
}

parentPort.on('message', async ({ sentences, sex, pitch }) => {
  const speaker = sex === 'Male' ? 'man' : 'woman'
  const parts = []
  for (const sentence of sentences) parts.push(atPitch(loud(await speak(sentence, speaker)), pitch), BREATH)
  parentPort.postMessage(encodeMp3(join(parts), KILOBITS, RATE))
})
