export interface StoryText {
  readonly id: number
  readonly title: string
  readonly intro: string
  readonly tags: readonly string[]
}
/** The path of a story's files without their extension: .mp3, .webp, and .json with its length and subtitles. */
export function storyFile(story: StoryText): string
/** Makes the files of stories that have none yet. Gives how many there were. */
export function makeStories(): Promise<number>
