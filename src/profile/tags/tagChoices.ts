import type { TagConfig, TagInfo } from './TagConfig'

/** The tags that the user has already, in the service's order; a tag may stand in several groups. */
export function chosenTags({ groups }: TagConfig): readonly number[] {
  const isChosen = ({ selected }: TagInfo) => selected === 'True' || selected === 'true'
  return [...new Set(groups.flatMap(({ tags }) => tags.filter(isChosen).map(({ tagId }) => tagId)))]
}

/** The choice after a tap; null when there is no room for one more. Taking one away always works. */
export function toggled(chosen: readonly number[], tagId: number, limit: number): readonly number[] | null {
  if (chosen.includes(tagId)) return chosen.filter((id) => id !== tagId)
  return chosen.length < limit ? [...chosen, tagId] : null
}

export function namesOf({ groups }: TagConfig, chosen: readonly number[]): string[] {
  const tags = groups.flatMap((group) => group.tags)
  return chosen.map((id) => tags.find(({ tagId }) => tagId === id)?.tagName ?? '').filter(Boolean)
}
