import { int, list, type RecordOf, record, text } from '~/core/record'

/** A picture or a text that the service puts into a slot of an animation. */
export const SvgaParam = record('SvgaParam', {
  key: text(),
  content: text(),
  /** "Img" for a picture's address, "Img_Base64" for a picture itself, "Text" for a text. */
  type: text(),
  textTypeface: text(),
  /** "align_center" or "align_right"; anything else means left. */
  textAlignment: text(),
  textSize: int(36),
  /** The number of characters in a line; -1 when there is no limit. */
  textLength: int(-1),
  textColor: text(),
})
export type SvgaParam = RecordOf<typeof SvgaParam>

/** An animation of the service, with the pictures and texts for its slots. */
export const SvgaInfo = record('SvgaInfo', {
  svgUrl: text(),
  /** The address that is used when `svgUrl` is missing. */
  fileUrl: text(),
  styleList: list(SvgaParam),
})
export type SvgaInfo = RecordOf<typeof SvgaInfo>
