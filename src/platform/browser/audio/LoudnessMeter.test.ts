import { expect, test, vi } from 'vitest'
import { LoudnessMeter } from './LoudnessMeter'

const RATE = 48_000
/** In seconds. */
const WORD = { from: 0.33, to: 0.35 }

test('a short word between two readings is heard once, whenever it was said', () => {
  const context = { currentTime: 0, sampleRate: RATE, createMediaStreamSource: () => ({ connect() {} }) }
  vi.stubGlobal('AudioContext', function AudioContext() {
    return context
  })
  vi.stubGlobal('AnalyserNode', function AnalyserNode() {
    return { getFloatTimeDomainData }
  })
  const getFloatTimeDomainData = (samples: Float32Array) => {
    const begin = context.currentTime - samples.length / RATE
    samples.forEach((_, i) => {
      const at = begin + i / RATE
      samples[i] = at >= WORD.from && at < WORD.to ? 0.5 : 0
    })
  }

  const meter = new LoudnessMeter({} as MediaStream)
  const heard = [0.2, 0.4, 0.6, 0.8].map((time) => {
    context.currentTime = time
    return Math.round(meter.read())
  })
  expect(heard).toEqual([-160, -6, -160, -160])
})
