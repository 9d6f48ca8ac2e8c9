import { bedtime } from './bedtime.mjs'
import { feelings } from './feelings.mjs'
import { healing } from './healing.mjs'
import { mystery } from './mystery.mjs'

/**
 * All stories by their category. In a story, each line is spoken and shown at once; an empty line is a longer pause.
 */
export const storyCategories = [
  { id: 1, name: '睡前故事', stories: bedtime },
  { id: 2, name: '情感', stories: feelings },
  { id: 3, name: '悬疑', stories: mystery },
  { id: 4, name: '治愈', stories: healing },
]

export const stories = storyCategories.flatMap((category) => category.stories)
