import { expect, test, vi } from 'vitest'
import { LoudnessMeter } from './LoudnessMeter'

const RATE = 48_000
/** The time of a short word, in seconds. */
const WORD = { from: 0.33, to: 0.35 }
let now = 0

class FakeContext {
  readonly sampleRate = RATE
  get currentTime() {
    return now
  }
  createMediaStreamSource() {
    return { connect() {} }
  }
}
class FakeAnalyser {
  getFloatTimeDomainData(samples: Float32Array) {
    const begin = now - samples.length / RATE
    for (let i = 0; i < samples.length; i++) {
      const at = begin + i / RATE
      samples[i] = at >= WORD.from && at < WORD.to ? 0.5 : 0
    }
  }
}

test('a short word between two readings is heard once, whenever it was said', () => {
  vi.stubGlobal('AudioContext', FakeContext)
  vi.stubGlobal('AnalyserNode', FakeAnalyser)
  const meter = new LoudnessMeter({} as MediaStream)
  const heard = [0.2, 0.4, 0.6, 0.8].map((time) => {
    now = time
    return Math.round(meter.read())
  })
  expect(heard).toEqual([-160, -6, -160, -160])
})
