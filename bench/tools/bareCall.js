// This script makes the simplest possible video call, to compare the app's with: devices, a socket to the channel, and a
// connection that is set up over it.

const devices = {
  audio: true,
  video: { width: 480, height: 960, frameRate: 15, resizeMode: 'crop-and-scale' },
}

/**
 * Calls over a channel of the service. On the side that takes the call, gives the ms from then on to the other's
 * picture.
 */
window.bareCall = async (address, takes) => {
  const start = performance.now()
  const stream = await navigator.mediaDevices.getUserMedia(devices)
  const connection = new RTCPeerConnection()
  for (const track of stream.getTracks()) connection.addTrack(track, stream)
  // The service lets nobody into the channel who has not taken the call.
  const socket = new WebSocket(address)
  const say = (type, more) => socket.send(JSON.stringify({ type, link: '', ...more }))
  connection.onicecandidate = ({ candidate }) => candidate && say('address', { address: candidate })
  const describe = async (type) => {
    await connection.setLocalDescription()
    say(type, { sdp: connection.localDescription.sdp })
  }
  socket.addEventListener('message', async ({ data }) => {
    const { type, sdp, address, offers } = JSON.parse(data)
    if (type === 'address') await connection.addIceCandidate(address)
    if (type === 'offer' || type === 'answer') await connection.setRemoteDescription({ type, sdp })
    if (type === 'offer') await describe('answer')
    if (type === 'joined' && offers) await describe('offer')
  })
  window.endBareCall = () => {
    connection.close()
    socket.close()
    for (const track of stream.getTracks()) track.stop()
  }
  if (!takes) return new Promise((opened) => socket.addEventListener('open', () => opened(0)))
  const video = Object.assign(document.createElement('video'), { muted: true, autoplay: true })
  document.body.append(video)
  connection.ontrack = ({ streams }) => {
    video.srcObject = streams[0]
  }
  await new Promise((drawn) => video.requestVideoFrameCallback(drawn))
  video.remove()
  return performance.now() - start
}
