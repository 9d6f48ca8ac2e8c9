import { buildSettings } from '~/core/buildSettings'
import { AudioPlayerNotifier } from '~/media/story/AudioPlayerNotifier'
import { StoryItem } from '~/media/story/StoryItem'
import { createBrowserPlatform } from '~/platform/browser/createBrowserPlatform'
import { setPlatform } from '~/platform/current'

declare global {
  interface Window {
    /** Starts a story in the app's player. Gives the ms to the first sound. */
    timeOfStory(): Promise<number>
    timeOfBareSound(): Promise<number>
  }
}

setPlatform(createBrowserPlatform(buildSettings.inBrowser))
const player = new AudioPlayerNotifier(new AbortController().signal)
let sounds = 0
/** A new address for each sound, so that the browser doesn't know it already. */
const nextSound = () => `${location.origin}/story.mp3?${++sounds}`

window.timeOfStory = async () => {
  const item = StoryItem.make({ audioId: sounds + 1, audioFileUrl: nextSound(), audioDuration: 60 })
  const start = performance.now()
  await player.openAudio(item, false)
  const time = performance.now() - start
  await player.stop()
  return time
}

window.timeOfBareSound = async () => {
  const start = performance.now()
  const sound = new Audio(nextSound())
  await sound.play()
  const time = performance.now() - start
  sound.pause()
  return time
}
