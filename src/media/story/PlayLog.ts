import { userScope } from '~/core/userScope'
import { log } from '~/platform/log'
import { type PlayReport, StoryApi } from './StoryApi'

/** How much of a story is played between two reports of the position, in ms. */
const REPORT_EVERY = 10_000

/** What the service hears of one story from its first sound to its stop or end. All places are in ms. */
export interface PlayLog {
  /** The sound is there. It never waits for the service, and the request that tells of it takes nothing from its start. */
  begin(): void
  /** The user hears this place now. */
  reached(position: number): void
  paused(position: number): void
  /** `stop` and `end` are reported after the beginning has been. */
  stop(position: number): Promise<void>
  end(length: number): Promise<void>
}

/** A beginning of which the service has not heard leaves nothing to report but the end. */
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
