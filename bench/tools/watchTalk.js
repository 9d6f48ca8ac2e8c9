// This script runs in the page of a call with a companion, before the page's own. It notes when the user has been quiet
// for long enough and when a recording leaves, and knows every player.

/** A sample above this is the user's voice: -30 dB. */
const LOUD = 10 ** (-30 / 20)
const PAUSE_MS = 1500

let quietSince = null
let readAt = 0
const { getFloatTimeDomainData } = AnalyserNode.prototype
AnalyserNode.prototype.getFloatTimeDomainData = function (samples) {
  getFloatTimeDomainData.call(this, samples)
  const { currentTime, sampleRate } = this.context
  // The samples before these were read the last time.
  const fresh = samples.subarray(-Math.ceil((currentTime - readAt) * sampleRate))
  readAt = currentTime
  if (fresh.some((sample) => Math.abs(sample) > LOUD)) quietSince = null
  else quietSince ??= performance.now()
}

/** For each recording the ms from the end of the user's turn until it was sent. */
window.sentAfter = []
const { open, send } = XMLHttpRequest.prototype
XMLHttpRequest.prototype.open = function (method, url, ...rest) {
  this.isUpload = String(url).includes('/bucket')
  open.call(this, method, url, ...rest)
}
XMLHttpRequest.prototype.send = function (body) {
  if (this.isUpload) window.sentAfter.push(performance.now() - quietSince - PAUSE_MS)
  send.call(this, body)
}

const players = []
window.Audio = class extends Audio {
  constructor(...options) {
    super(...options)
    players.push(this)
  }
}
window.countPlayers = () => players.filter((player) => !player.paused || player.hasAttribute('src')).length

const tracks = []
const { getUserMedia } = MediaDevices.prototype
MediaDevices.prototype.getUserMedia = async function (wanted) {
  const stream = await getUserMedia.call(this, wanted)
  tracks.push(...stream.getTracks())
  return stream
}
/** Silences the microphone until the next recording. */
window.beQuiet = () => {
  for (const track of tracks) track.enabled = false
}
