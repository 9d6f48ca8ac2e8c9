import type { TagConfig, TagInfo } from './TagConfig'

/** Gives the ids of the user's present tags in the service's order. A tag that stands in several groups counts once. */
export function chosenTags({ groups }: TagConfig): readonly number[] {
  const isChosen = ({ selected }: TagInfo) => selected === 'True' || selected === 'true'
  return [...new Set(groups.flatMap(({ tags }) => tags.filter(isChosen).map(({ tagId }) => tagId)))]
}

/** Adds a tag to the choice or takes it away, and gives the new choice; null when there is no room for another tag. */
export function toggled(chosen: readonly number[], tagId: number, limit: number): readonly number[] | null {
  if (chosen.includes(tagId)) return chosen.filter((id) => id !== tagId)
  return chosen.length < limit ? [...chosen, tagId] : null
}

export function namesOf({ groups }: TagConfig, chosen: readonly number[]): string[] {
  const tags = groups.flatMap((group) => group.tags)
  return chosen.map((id) => tags.find(({ tagId }) => tagId === id)?.tagName ?? '').filter(Boolean)
}
