import { userScope } from '~/core/userScope'
import { log } from '~/platform/log'
import { type PlayReport, StoryApi } from './StoryApi'

/** The service learns where the user is each time he has come so far, in ms. */
const REPORT_EVERY = 10_000

/** What the service hears of one story from its start to its stop or end. All places are in ms. */
export interface PlayLog {
  /** The user hears this place now. */
  reached(position: number): void
  paused(position: number): void
  /** Both are told once the start has been. */
  stop(position: number): Promise<void>
  end(length: number): Promise<void>
}

/** The sound does not wait for the service. A start that it has not heard of leaves nothing to report but the end. */
export function openPlayLog(audioId: number, from: number): PlayLog {
  const { signal } = userScope
  let playLogId = ''
  let reported = from
  const opened = StoryApi.playStart({ audioId, playDuration: Math.round(from) }, { signal }).then(
    (answer) => {
      playLogId = answer.playLogId
    },
    (error) => log.error('[StoryPlayback] reportStart上报失败(不影响播放): ', error),
  )

  async function send(report: (body: PlayReport) => Promise<unknown>, position: number): Promise<void> {
    reported = position
    try {
      await report({ audioId, playLogId, playDuration: Math.round(position) })
    } catch (error) {
      if (!signal.aborted) log.error('[StoryPlayback] 上报失败: ', error)
    }
  }
  const playing = (body: PlayReport) => StoryApi.playing(body, { signal })

  return {
    reached(position) {
      if (playLogId && Math.abs(position - reported) >= REPORT_EVERY) void send(playing, position)
    },
    paused(position) {
      if (playLogId) void send(playing, position)
    },
    async stop(position) {
      await opened
      if (playLogId) await send((body) => StoryApi.playStop(body, { signal }), position)
    },
    async end(length) {
      await opened
      await send((body) => StoryApi.playEnd(body, { signal }), length)
    },
  }
}
