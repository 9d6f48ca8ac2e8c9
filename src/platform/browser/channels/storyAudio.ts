import type { Channel } from './Channel'

/** HarmonyOS's own player for stories and voice messages; every call answers with the player's status. */
export const storyAudio: Channel = ({ audio }) => {
  const player = audio.createPlayer()
  const status = () => ({
    success: true,
    state: player.state,
    positionMs: player.position,
    durationMs: player.duration,
    message: '',
  })
  const after = (work: (args: Record<string, any>) => unknown) => async (args: Record<string, any>) => {
    await work(args)
    return status()
  }
  return {
    openUrl: after(({ url, positionMs = 0 }) => player.play(url, { from: positionMs })),
    pause: after(() => player.pause()),
    resume: after(() => player.resume()),
    stop: after(() => player.stop()),
    seekTo: after(({ positionMs }) => player.seek(positionMs)),
    getStatus: status,
    release: after(() => player.stop()),
  }
}
