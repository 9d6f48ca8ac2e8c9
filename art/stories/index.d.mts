import type { StoryText } from './makeStories.mjs'

export const storyCategories: readonly {
  readonly id: number
  readonly name: string
  readonly stories: readonly StoryText[]
}[]
export const stories: readonly StoryText[]
