import type { Capture } from './BrowserRecorder'
// The collector is a file of its own, since the page's policy forbids scripts made at run time.
import soundCollector from './soundCollector.js?url&no-inline'
import { wavOf } from './wavOf'

/** Records a WAV file. Browsers' own recorders write none, so the samples are collected here. */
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
