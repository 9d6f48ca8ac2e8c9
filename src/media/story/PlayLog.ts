import { userScope } from '~/core/userScope'
import { log } from '~/platform/log'
import { type PlayReport, StoryApi } from './StoryApi'

/** After how many ms of the story the position is reported again. */
const REPORT_EVERY = 10_000

/** Reports to the service how a story is heard, from its first sound to its stop or end. All positions are in ms. */
export interface PlayLog {
  /** Reports that the sound has begun. The sound doesn't wait for this. */
  begin(): void
  /** Takes the present position, which is reported now and then. */
  reached(position: number): void
  paused(position: number): void
  /** `stop` and `end` resolve after their report; each waits for the answer to the report of the beginning. */
  stop(position: number): Promise<void>
  end(length: number): Promise<void>
}

/** Opens the reports for a story. If the beginning couldn't be reported, only the end is. */
export function openPlayLog(audioId: number, from: number): PlayLog {
  const { signal } = userScope
  let playLogId = ''
  let reported = from
  let begun: Promise<void> | null = null
  let over = false

  async function tellBeginning(): Promise<void> {
    try {
      const answer = await StoryApi.playStart({ audioId, playDuration: Math.round(from) }, { signal })
      playLogId = answer.playLogId
    } catch (error) {
      log.error('[StoryPlayback] reportStart上报失败(不影响播放): ', error)
    }
  }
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
    begin() {
      if (!over) begun ??= tellBeginning()
    },
    reached(position) {
      if (playLogId && Math.abs(position - reported) >= REPORT_EVERY) void send(playing, position)
    },
    paused(position) {
      if (playLogId) void send(playing, position)
    },
    async stop(position) {
      over = true
      await begun
      if (playLogId) await send((body) => StoryApi.playStop(body, { signal }), position)
    },
    async end(length) {
      await begun
      await send((body) => StoryApi.playEnd(body, { signal }), length)
    },
  }
}
