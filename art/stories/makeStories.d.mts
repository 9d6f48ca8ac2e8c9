export interface StoryText {
  readonly id: number
  readonly title: string
  readonly intro: string
  readonly tags: readonly string[]
}
/** Where a story's files are, without their extension: .mp3, .webp and .json with its length and subtitles. */
export function storyFile(story: StoryText): string
/** Gives how many were told. */
export function makeStories(): Promise<number>
