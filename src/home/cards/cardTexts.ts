import { parseHexColor } from '~/ui/helpers/colors'
import { shortText } from '~/ui/helpers/text'
import type { HomeUserCard } from '../lists/HomeUserCard'

const NAME_LENGTH = 10
const AREA_LENGTH = 4

/** The nickname, cut to ten characters. */
export const displayNickname = ({ nickname }: Pick<HomeUserCard, 'nickname'>): string =>
  shortText(nickname, NAME_LENGTH)

/** The colour in which the service wants a person's name; undefined when it names none that can be read. */
export const parseNickColor = (text: string | null): string | undefined =>
  parseHexColor((text ?? '').trim().replaceAll('#', '')) ?? undefined

const joined = (parts: readonly (string | null)[], separator: string): string =>
  parts.flatMap((part) => part?.trim() || []).join(separator)

/** Age, marriage and profession in a line; with `withArea` also the city. */
export function infoLine(card: HomeUserCard, { withArea = false, separator = ' · ' } = {}): string {
  const age = card.age > 0 ? `${card.age}岁` : null
  const { area, marriageStatusText, professionName } = card
  return joined([withArea ? area : null, age, marriageStatusText, professionName], separator)
}

/** Age and place in a line, for the small card of a film: "25岁 杭州". */
export const videoCardInfo = ({ age, area }: HomeUserCard): string =>
  joined([age > 0 ? `${age}岁` : null, shortText(area?.trim() ?? '', AREA_LENGTH)], ' ')

/** The pictures of a card's strip, five at most. */
export const stripPictures = (card: HomeUserCard): readonly string[] =>
  (card.thumbnails ?? []).filter((picture) => picture.trim()).slice(0, 5)

const SMALL = '!350'

/** The address of a photo's smaller copy. */
const smallCopy = (picture: string): string => (picture.includes(SMALL) ? picture : picture + SMALL)

/** The large photo of a card: the cover of the person's video, or else the portrait. */
export function scenePicture({ videoPic, videoCover, headPic }: HomeUserCard): string {
  const scene = videoPic?.trim() || videoCover?.trim()
  return scene ? smallCopy(scene) : headPic.trim()
}

export const portraitPicture = ({ headPic, videoPic, videoCover }: HomeUserCard): string =>
  headPic.trim() || videoPic?.trim() || videoCover?.trim() || ''
