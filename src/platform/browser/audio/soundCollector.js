/** Runs on the audio thread, where nothing that the page does can tear a hole into the sound. */
registerProcessor(
  'collector',
  class extends AudioWorkletProcessor {
    process([[channel]]) {
      if (channel) this.port.postMessage(channel.slice())
      return true
    }
  },
)
