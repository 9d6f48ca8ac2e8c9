import { RtcError } from '../../rtc'

export type Facing = 'user' | 'environment'

/** Asks for an upright picture, whichever way the camera sits in the phone. */
export const pictureOf = (facing: Facing): MediaTrackConstraints => ({
  facingMode: facing,
  width: { ideal: 480 },
  height: { ideal: 960 },
  aspectRatio: { ideal: 0.5 },
  frameRate: { ideal: 15, max: 15 },
  // Browsers that know this setting cut the picture to size.
  ...{ resizeMode: 'crop-and-scale' },
})

/**
 * Asks the user for microphone or camera. If they agree only after the signal has aborted, the tracks are stopped at
 * once.
 */
export async function askFor(wanted: MediaStreamConstraints, signal: AbortSignal): Promise<MediaStream> {
  signal.throwIfAborted()
  if (!navigator.mediaDevices) throw new RtcError('当前页面不能使用麦克风和摄像头，请通过 https 地址打开')
  const opened = openDevices(wanted)
  return new Promise((resolve, reject) => {
    signal.addEventListener('abort', () => reject(signal.reason), { once: true })
    opened.then((stream) => {
      if (signal.aborted) for (const track of stream.getTracks()) track.stop()
      else resolve(stream)
    }, reject)
  })
}

async function openDevices(wanted: MediaStreamConstraints): Promise<MediaStream> {
  const { mediaDevices } = navigator
  try {
    return await mediaDevices.getUserMedia(wanted)
  } catch (error) {
    const { name } = error as DOMException
    const noCamera = name === 'NotFoundError' && wanted.audio && wanted.video
    if (noCamera) return openDevices({ audio: true })
    throw new RtcError(failures[name] ?? '麦克风或摄像头无法打开，请稍后再试', { cause: error })
  }
}

const failures: Record<string, string> = {
  NotAllowedError: '没有麦克风或摄像头权限，请在设置中开启',
  NotFoundError: '未检测到麦克风，请连接后重试',
  NotReadableError: '麦克风或摄像头被其他应用占用，请关闭后重试',
}
