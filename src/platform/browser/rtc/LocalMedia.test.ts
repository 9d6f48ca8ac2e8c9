// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { RtcDevice } from '../../rtc'
import { LocalMedia } from './LocalMedia'

/** A track as browsers make it: live and heard, until somebody ends it for good. Only the system's end is an event. */
class Track extends EventTarget {
  enabled = true
  readyState = 'live'
  onended: (() => void) | null = null

  constructor(
    readonly kind: 'audio' | 'video',
    readonly side: unknown = null,
  ) {
    super()
  }

  stop() {
    this.readyState = 'ended'
  }

  /** The system ends the track. */
  end() {
    if (this.readyState === 'ended') return
    this.stop()
    this.onended?.()
  }
}

let tracks: Track[]
/** Whether the system gives the devices to somebody else. */
let areTaken: boolean
/** The side of the phone whose camera can't be opened. */
let broken = ''
let hasCamera: boolean
let told: [RtcDevice, boolean][]
let media: LocalMedia
const devices = new EventTarget()

beforeEach(async () => {
  tracks = []
  told = []
  areTaken = false
  broken = ''
  hasCamera = true
  const getUserMedia = async ({ audio, video }: MediaStreamConstraints) => {
    const side = typeof video === 'object' && video.facingMode
    if (areTaken || side === broken) throw new DOMException('in use', 'NotReadableError')
    if (video && !hasCamera) throw new DOMException('', 'NotFoundError')
    const [sound, picture] = [audio ? [new Track('audio')] : [], video ? [new Track('video', side)] : []]
    tracks.push(...sound, ...picture)
    return {
      getAudioTracks: () => sound,
      getVideoTracks: () => picture,
      getTracks: () => [...sound, ...picture],
    }
  }
  vi.stubGlobal('navigator', { mediaDevices: Object.assign(devices, { getUserMedia }) })
  media = new LocalMedia(
    () => {},
    (...news) => told.push(news),
  )
  await begin(true)
})
afterEach(() => {
  media.close()
  vi.unstubAllGlobals()
})

const begin = (camera: boolean) =>
  media.open({ camera, changePicture: async (picture) => picture }, new AbortController().signal)
const settled = () => new Promise((next) => setTimeout(next))
const lose = () => {
  areTaken = true
  for (const track of tracks) track.end()
}
const comeBack = async () => {
  document.dispatchEvent(new Event('visibilitychange'))
  await settled()
}
/** The tracks that others hear and see, and whether the sound is on. */
const sent = () => {
  const { microphone, picture } = media.tracks
  return [microphone?.readyState, microphone?.enabled, picture?.readyState]
}

test('devices that the system has taken are opened when the user comes back, and a muted user stays muted', async () => {
  await media.mute(true)
  lose()
  expect([sent(), told]).toEqual([
    [undefined, undefined, undefined],
    [
      ['microphone', true],
      ['camera', true],
    ],
  ])
  await comeBack()
  expect(told.splice(0)).toHaveLength(4)
  areTaken = false
  await comeBack()
  expect([sent(), told]).toEqual([
    ['live', false, 'live'],
    [
      ['microphone', false],
      ['camera', false],
    ],
  ])
  await media.mute(false)
  expect(sent()).toEqual(['live', true, 'live'])
})

test('where there is no camera a video call has sound, and its user learns why nobody sees them', async () => {
  media.close()
  hasCamera = false
  // First as the call is placed, then as it connects.
  await begin(true)
  await begin(true)
  expect([sent(), told]).toEqual([['live', true, undefined], [['camera', true]]])
})

test('a lost device stays closed once the call has ended or the picture is covered', async () => {
  lose()
  areTaken = false
  await media.enableCamera(false)
  expect(told.at(-1)).toEqual(['camera', false])
  devices.dispatchEvent(new Event('devicechange'))
  await settled()
  expect(sent()).toEqual(['live', true, undefined])
  lose()
  areTaken = false
  const opening = comeBack()
  media.close()
  await opening
  await comeBack()
  expect(tracks.filter(({ readyState }) => readyState === 'live')).toEqual([])
})

test('the next call is heard, and opens no camera that the last one has lost', async () => {
  await media.mute(true)
  lose()
  media.close()
  areTaken = false
  await begin(false)
  expect(sent()).toEqual(['live', true, undefined])
  lose()
  areTaken = false
  await comeBack()
  expect(sent()).toEqual(['live', true, undefined])
})

test('on request the other camera is opened, but a lost one on its own side, as long as that can be done', async () => {
  const change = async () => {
    await media.switchCamera().catch(() => {})
    return tracks.find(({ kind, readyState }) => kind === 'video' && readyState === 'live')?.side
  }
  lose()
  expect(await change()).toBe(undefined)
  areTaken = false
  expect([await change(), await change()]).toEqual(['user', 'environment'])
  broken = 'user'
  expect(await change()).toBe('environment')
  lose()
  areTaken = false
  broken = 'environment'
  expect(await change()).toBe('user')
})
