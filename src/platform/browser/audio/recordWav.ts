import type { Take } from './BrowserRecorder'
import { wavOf } from './wavOf'

/** Runs on the audio thread, where nothing that the page does can tear a hole into the sound. */
const COLLECTOR = `registerProcessor('collector', class extends AudioWorkletProcessor {
  process([[channel]]) {
    if (channel) this.port.postMessage(channel.slice())
    return true
  }
})`

/** Browsers' own recorders write no WAV, so the samples are collected here. */
export async function recordWav(context: AudioContext, source: AudioNode): Promise<Take> {
  const module = URL.createObjectURL(new Blob([COLLECTOR], { type: 'text/javascript' }))
  try {
    await context.audioWorklet.addModule(module)
  } finally {
    URL.revokeObjectURL(module)
  }
  const collector = new AudioWorkletNode(context, 'collector', { numberOfOutputs: 0 })
  const blocks: Float32Array[] = []
  collector.port.onmessage = ({ data }: MessageEvent<Float32Array>) => blocks.push(data)
  source.connect(collector)
  return {
    async finish() {
      source.disconnect(collector)
      const samples = new Float32Array(blocks.reduce((sum, block) => sum + block.length, 0))
      let at = 0
      for (const block of blocks) {
        samples.set(block, at)
        at += block.length
      }
      if (samples.length === 0) return null
      return {
        blob: new Blob([wavOf(samples, context.sampleRate)], { type: 'audio/wav' }),
        extension: 'wav',
      }
    },
  }
}
