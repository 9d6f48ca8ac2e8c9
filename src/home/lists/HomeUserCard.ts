import { isJsonMap, type JsonMap, parseString, repairLoneSurrogates } from '~/core/json'
import type { Kind } from '~/core/kinds'
import { at, flag, int, json, list, maybe, type RecordOf, record, text } from '~/core/record'
import { brief } from '~/core/upTo'

const textOrNull = () => maybe(text.strict())

const tags: Kind<readonly string[]> = {
  ...list.strict(text()),
  read: (value) =>
    list
      .strict(json())
      .read(value)
      .map((tag) => repairLoneSurrogates(parseString(tag)))
      .filter((tag) => tag.trim() !== ''),
}

const Card = record('HomeUserCard', {
  userId: int.strict(),
  nickname: brief(text.strict()),
  headPic: text.strict(),
  sex: text.strict('boy'),
  age: int.strict(),
  area: brief(textOrNull()),
  /** "Online" for a person who is online; any other text means offline. */
  onlineStatus: textOrNull(),
  onlineStatusText: textOrNull(),
  nickColor: textOrNull(),
  /** "AIRobot" for an AI companion. */
  userType: text.strict(),
  vip: flag.orNull(),
  headRealPeople: flag.orNull(),
  ai: flag.orNull(),
  mySign: brief(textOrNull()),
  marriageStatusText: textOrNull(),
  incomeText: textOrNull(),
  professionName: textOrNull(),
  tagList: tags,
  thumbnails: maybe(list.strict(text.strict())),
  videoCover: textOrNull(),
  videoPic: textOrNull(),
  videoUrl: textOrNull(),
  follow: flag.orNull(),
  /** Whether the user has greeted this person. */
  greeted: at('chatUp', flag.orNull()),
  freeTime: flag.orNull(),
  /** The card's place in the whole list, over all pages. */
  localIndex: int.strict(),
})

/** A person in the home lists. */
export const HomeUserCard: typeof Card = {
  ...Card,
  // Older servers have other names for the mark of an AI companion.
  read(value) {
    if (!isJsonMap(value) || (value.ai ?? null) !== null) return Card.read(value)
    return Card.read({ ...value, ai: value.isAi ?? value.robot ?? value.isRobot ?? null })
  },
}
export interface HomeUserCard extends RecordOf<typeof Card> {
  /** Whether the user has just greeted this person, and the button still has to play its animation. */
  readonly justStruckUp?: boolean
}

export const isCompanion = (card: Pick<HomeUserCard, 'userType'>): boolean => card.userType === 'AIRobot'

const maps: Kind<readonly JsonMap[]> = {
  ...(list.strict(json()) as unknown as Kind<readonly JsonMap[]>),
  read: (value) => list.strict(json()).read(value).filter(isJsonMap),
}
const INVITATION = '我也要上推荐'

/** A page of a home list, with what stands around the people. */
export const HomeListState = record('HomeListState', {
  list: list.strict(HomeUserCard),
  hasMore: flag(),
  /** The offset of the next page. */
  offset: int.strict(),
  /** Whether people are shown in rows, not in a grid, until the user chooses. */
  vertical: flag.orNull(),
  onRecommend: flag(),
  onRecommendText: {
    ...text.strict(INVITATION),
    read: (value: unknown) => text.strict().read(value) || INVITATION,
  },
  headRealPeople: flag(),
  realName: flag(),
  adList: maps,
})
export type HomeListState = RecordOf<typeof HomeListState>
