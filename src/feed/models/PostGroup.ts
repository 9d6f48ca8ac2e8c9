import { flag, int, list, type RecordOf, record, text } from '~/core/record'

const group = {
  groupId: int(),
  groupName: text.strict(),
  groupDesc: text.strict(),
  /** "T" when an empty post shows the description as its hint. */
  defaultDescType: text.strict(),
  groupPic: text.strict(),
}

/** A circle, which is also a topic to write about. */
export const PostGroup = record('PostGroup', { ...group, tagIcon: text.strict(), postNum: int() })
export type PostGroup = RecordOf<typeof PostGroup>

export const PostGroupList = record('PostGroupList', { list: list.strict(PostGroup) })
export type PostGroupList = RecordOf<typeof PostGroupList>

/** The circle as the head of its page shows it. */
export const GroupDetail = record('GroupDetail', { ...group, postNum: int(), join: flag() })
export type GroupDetail = RecordOf<typeof GroupDetail>
