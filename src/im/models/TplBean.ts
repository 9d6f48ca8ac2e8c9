import { int, mapOf, type RecordOf, record, text } from '~/core/record'

/**
 * A short styled text of the service: a template with placeholders such as "${touchText0}", their values,
 * and a JSON list of styles that say how each is shown. `parseSegments` turns it into what is drawn.
 */
export const TplBean = record('TplBean', {
  /** The friend that a tip concerns. */
  friendId: int(),
  textTpl: text.strict(),
  /** The values, by the placeholder as it is written ("${name}") or by its bare name. */
  textParams: mapOf(text()),
  textTouch: text.strict(),
  textStyles: text.strict(),
  display: text.strict(),
  realTxt: text.strict(),
  showType: text.strict(),
  touchType: text.strict(),
  touchValue: text.strict(),
})
export type TplBean = RecordOf<typeof TplBean>

export interface TplSegment {
  readonly text: string
  readonly isImage: boolean
  readonly color: string
  readonly underline: boolean
  readonly fontWeight: string
  readonly bgColor: string
  readonly fontSize: string
  /** "local" for a picture of the app, "remote" for one on the CDN. */
  readonly imageSource: string
  /** The picture's path, or a level's number. */
  readonly imageValue: string
  readonly touchType: string
  readonly touchValue: string
}

/** A template ready to be drawn; `realTxt` is its plain text. */
export interface ProcessedTpl extends TplBean {
  readonly segments: readonly TplSegment[]
}
