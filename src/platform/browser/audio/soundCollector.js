/** Collects the samples. This runs on the audio thread, where the page's work can't tear a hole into the sound. */
registerProcessor(
  'collector',
  class extends AudioWorkletProcessor {
    process([[channel]]) {
      if (channel) this.port.postMessage(channel.slice())
      return true
    }
  },
)
