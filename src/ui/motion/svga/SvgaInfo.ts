import { int, list, type RecordOf, record, text } from '~/core/record'

/** What the service puts into a slot of an animation. */
export const SvgaParam = record('SvgaParam', {
  key: text(),
  content: text(),
  /** "Img" for a picture's address, "Img_Base64" for a picture itself, "Text". */
  type: text(),
  textTypeface: text(),
  /** "align_center", "align_right"; anything else is left. */
  textAlignment: text(),
  textSize: int(36),
  /** How many characters fit into a line; -1 when there is no limit. */
  textLength: int(-1),
  textColor: text(),
})
export type SvgaParam = RecordOf<typeof SvgaParam>

/** An animation of the service with what belongs into its slots. */
export const SvgaInfo = record('SvgaInfo', {
  svgUrl: text(),
  /** Takes the place of a missing `svgUrl`. */
  fileUrl: text(),
  styleList: list(SvgaParam),
})
export type SvgaInfo = RecordOf<typeof SvgaInfo>
