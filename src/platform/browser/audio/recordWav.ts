import type { Capture } from './BrowserRecorder'
// A file of its own: the page runs no scripts that it has made itself.
import soundCollector from './soundCollector.js?url&no-inline'
import { wavOf } from './wavOf'

/** Browsers' own recorders write no WAV, so the samples are collected here. */
export async function recordWav(context: AudioContext, source: AudioNode): Promise<Capture> {
  await context.audioWorklet.addModule(soundCollector)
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
