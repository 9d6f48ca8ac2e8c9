import { isJsonMap, parseInt, parseString } from '~/core/json'
import { isOhos, platform } from '~/platform/current'
import { log } from '~/platform/log'
import type { AudioState } from '~/platform/Platform'

/** The status that HarmonyOS's own audio player answers with. */
export interface StoryAudioStatus {
  readonly success: boolean
  /** The position in ms, like the duration. */
  readonly position: number
  readonly duration: number
  readonly playerState: AudioState
  /** The state in the player's own words, which also has words for the time before it plays. */
  readonly stateText: string
  readonly message: string
}

const failed = (message: string): StoryAudioStatus => ({
  success: false,
  position: 0,
  duration: 0,
  playerState: 'stopped',
  stateText: '',
  message,
})

/** Calls HarmonyOS's audio player. Never throws. Methods: openUrl, pause, resume, stop, seekTo, getStatus, release. */
export async function invokeStoryAudioChannel(method: string, args?: object): Promise<StoryAudioStatus> {
  if (!isOhos()) return failed('not_ohos')
  try {
    return readStatus(await platform.channels.invoke('native_story_audio', method, args))
  } catch {
    log(`鸿蒙音频播放器调用失败: ${method}`)
    return failed(method === 'openUrl' ? 'open_failed' : `${method}_failed`)
  }
}

function readStatus(answer: unknown): StoryAudioStatus {
  if (!isJsonMap(answer)) return failed('')
  const stateText = parseString(answer.state).trim().toLowerCase()
  return {
    success: answer.success === true,
    position: parseInt(answer.positionMs),
    duration: parseInt(answer.durationMs),
    playerState:
      stateText === 'playing' || stateText === 'paused' || stateText === 'completed' ? stateText : 'stopped',
    stateText,
    message: parseString(answer.message),
  }
}
