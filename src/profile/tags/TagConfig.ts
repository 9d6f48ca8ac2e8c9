import { at, int, list, type RecordOf, record, text } from '~/core/record'

const TagInfo = record('TagInfo', {
  tagId: int.strict(),
  tagName: text.strict(),
  /** "True" or "true" if the user has chosen this tag. */
  selected: text.strict(),
})
export type TagInfo = RecordOf<typeof TagInfo>

const TagGroup = record('TagGroup', {
  name: at('typeName', text.strict()),
  tags: at('tagList', list.strict(TagInfo)),
})
export type TagGroup = RecordOf<typeof TagGroup>

/** The tags that users may choose from, and how many they may have. */
export const TagConfig = record('TagConfig', {
  groups: at('typeList', list.strict(TagGroup)),
  totalCount: int.strict(10),
})
export type TagConfig = RecordOf<typeof TagConfig>
