// This script runs in each measured page before the page's own. It counts the things that a call has to give back, and
// measures when the first picture comes.

const living = new Map()
const born = (kind, thing = {}) => {
  living.set(thing, kind)
  return thing
}

/** Counts the devices, connections and other things that are alive now, by kind. */
window.countLiving = () => {
  for (const [thing] of living) {
    const { readyState, connectionState, state, released } = thing
    if ([readyState, connectionState, state].some((one) => one === 'ended' || one === 'closed') || released)
      living.delete(thing)
  }
  return Object.fromEntries(
    Map.groupBy(living.values(), (kind) => kind)
      .entries()
      .map(([kind, all]) => [kind, all.length]),
  )
}

/** Counts the things that the browser makes with `new` and this name. */
const watchNew = (name, kind) => {
  const Original = window[name]
  window[name] = class extends Original {
    constructor(...options) {
      super(...options)
      born(kind, this)
    }
  }
}
watchNew('AudioContext', 'sounds')
watchNew('MediaStreamTrackGenerator', 'tracks')
watchNew('RTCPeerConnection', 'connections')

const { getUserMedia } = MediaDevices.prototype
MediaDevices.prototype.getUserMedia = async function (wanted) {
  const stream = await getUserMedia.call(this, wanted)
  for (const track of stream.getTracks()) born('tracks', track)
  return stream
}
const { request } = WakeLock.prototype
WakeLock.prototype.request = async function (type) {
  return born('wake locks', await request.call(this, type))
}

const timers = new Map()
for (const [set, clear] of [
  ['setTimeout', 'clearTimeout'],
  ['setInterval', 'clearInterval'],
]) {
  const [start, stop] = [window[set], window[clear]]
  const end = (id) => {
    living.delete(timers.get(id))
    timers.delete(id)
  }
  window[set] = (work, ...rest) => {
    const id = start(
      (...details) => {
        if (set === 'setTimeout') end(id)
        work(...details)
      },
      ...rest,
    )
    timers.set(id, born('timers'))
    return id
  }
  window[clear] = (id) => {
    end(id)
    stop(id)
  }
}

/**
 * Whether a track has come over a connection. A listener would tell this too, but would never be freed: Chromium keeps
 * some connections that were closed while they looked for addresses.
 */
const isReceived = (track) =>
  [...living.keys()].some(
    (thing) =>
      thing instanceof RTCPeerConnection && thing.getReceivers().some((receiver) => receiver.track === track),
  )

/** Taps a button. Gives the ms until a picture that has come over a connection is drawn. */
window.timeToPicture = (button) =>
  new Promise((resolve) => {
    const start = performance.now()
    const look = () => {
      const video = [...document.querySelectorAll('video')].find(({ srcObject }) =>
        srcObject?.getVideoTracks?.().some(isReceived),
      )
      if (video) video.requestVideoFrameCallback(() => resolve(performance.now() - start))
      else requestAnimationFrame(look)
    }
    look()
    button.click()
  })
