import { flag, int, list, object, type RecordOf, record, text } from '~/core/record'
import { brief } from '~/core/upTo'

/** A person who has looked at the user's home page. */
export const VisitorItem = record('VisitorItem', {
  userId: int(),
  nickName: brief(text()),
  headPic: text(),
  age: int(),
  sex: text(),
  headRealPeople: flag(),
  area: brief(text()),
  visitCount: int(),
  /** The time of the visit in words, ready to show. */
  visitTime: text(),
})
export type VisitorItem = RecordOf<typeof VisitorItem>

const items = list(object(VisitorItem))

/** A page of the list of visitors, the latest first. */
export const VisitorListInfo = record('VisitorListInfo', {
  list: {
    ...list(VisitorItem),
    read: (value: unknown) => items.read(value).filter((item) => item !== null),
  },
  hasMore: flag(),
})
export type VisitorListInfo = RecordOf<typeof VisitorListInfo>
