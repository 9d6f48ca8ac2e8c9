import { isJsonMap, parseDecimal } from '~/core/json'
import { emojiTable } from './emojiTable'
import type { ProcessedTpl, TplBean, TplSegment } from './TplBean'

interface TplStyle {
  el: string
  styleType: string
  source: string
  preffix: string
  color: string
  underLineColor: string
  fontWeight: string
  bgColor: string
  touchType: string
  touchValue: string
  fontSize: string
}

/** Matches a placeholder, or a text in brackets that may be the code of an emoji. */
const pieces = /\$\{[^}]{1,64}\}|\[[a-zA-Z0-9\u4E00-\u9FA5]*\]/g
/** The most characters and pieces that are read. The service's texts are much shorter; a stranger's may not be. */
const MOST_WORDS = 2000
const MOST_PIECES = 100

const plain: TplSegment = {
  text: '',
  isImage: false,
  color: '',
  underline: false,
  fontWeight: '',
  bgColor: '',
  fontSize: '',
  imageSource: '',
  imageValue: '',
  touchType: '',
  touchValue: '',
}

const processed = new WeakMap<TplBean, ProcessedTpl>()

/** Cuts a template into the segments that are drawn. A template that was processed before is given back as it is. */
export function parseSegments(template: TplBean | ProcessedTpl): ProcessedTpl {
  if ('segments' in template) return template
  const known = processed.get(template)
  if (known) return known
  const result: ProcessedTpl = { ...template, ...process(template) }
  processed.set(template, result)
  return result
}

function process(template: TplBean): Pick<ProcessedTpl, 'touchType' | 'display' | 'realTxt' | 'segments'> {
  const head = {
    touchType: template.touchType || template.textTouch,
    display: template.display || template.showType,
  }
  const styles = parseTplStyles(template.textStyles)
  const text = template.textTpl.slice(0, 2 * MOST_WORDS)
  const segments: TplSegment[] = []
  let realTxt = ''
  /** The end of the part of the text that has been processed. */
  let end = 0
  const add = (segment: TplSegment) => {
    const words = segment.text.slice(0, MOST_WORDS - realTxt.length)
    realTxt += words
    if (segment.isImage || words) segments.push({ ...segment, text: words })
  }
  const addWords = (words: string) => add({ ...plain, text: words })

  for (const { 0: piece, index } of text.matchAll(pieces)) {
    const emoji = piece.startsWith('[') ? emojiTable.get(piece) : undefined
    if (piece.startsWith('[') && !emoji) continue
    addWords(text.slice(end, index))
    end = index + piece.length
    if (emoji) add({ ...plain, isImage: true, imageSource: 'local', imageValue: emoji })
    else segmentsOf(piece, tplParamValue(template.textParams, piece), styles.get(piece)).forEach(add)
    if (segments.length >= MOST_PIECES || realTxt.length >= MOST_WORDS) {
      end = text.length
      break
    }
  }
  // A text without placeholders and emoji is one segment.
  addWords(end === 0 ? text.trim() : text.slice(end))
  if (end === 0) return { ...head, realTxt, segments }
  return { ...head, realTxt: tidy(realTxt), segments: mergeAdjacentSegments(segments) }
}

/** The segments that replace a placeholder. Pictures have air around them; a badge of level 0 is left out. */
function segmentsOf(name: string, value: string, style: TplStyle | undefined): TplSegment[] {
  const space = { ...plain, text: ' ' }
  const before = name === '${levelValue}' ? [space] : []
  if (style?.styleType !== 'img') return [...before, styledText(value, style)]
  const { preffix, source: imageSource, touchType, touchValue } = style
  if (preffix === 'user-level' && (value === '' || value === '0')) return before
  const picture = { ...plain, isImage: true, imageSource, imageValue: value, touchType, touchValue }
  return [
    ...before,
    ...(imageSource === 'remote' && name.includes('giftPic') ? [space] : []),
    ...(isImageSegmentShown(style, value) ? [picture] : []),
    ...(preffix === 'emoji' ? [] : [space]),
  ]
}

const tidy = (text: string) =>
  text
    .replace(/\s{2,}/g, ' ')
    .replace(/\s+([，。！？、])/g, '$1')
    .trim()

function styledText(text: string, style: TplStyle | undefined): TplSegment {
  if (!style) return { ...plain, text }
  const { color, fontWeight, touchType, touchValue, fontSize, bgColor } = style
  const underline = style.underLineColor !== ''
  return { ...plain, text, color, underline, fontWeight, touchType, touchValue, fontSize, bgColor }
}

function parseTplStyles(textStyles: string): Map<string, TplStyle> {
  const styles = new Map<string, TplStyle>()
  let list: unknown
  try {
    list = JSON.parse(textStyles || '[]')
  } catch {
    return styles
  }
  for (const one of Array.isArray(list) ? list : []) {
    if (!isJsonMap(one)) continue
    const style = readStyle(one)
    if (style.el) styles.set(style.el, style)
  }
  return styles
}

function readStyle(json: Record<string, unknown>): TplStyle {
  const value = (key: string) => {
    const given = json[key] ?? ''
    return typeof given === 'object' ? '' : String(given)
  }
  return {
    el: value('el'),
    styleType: value('styleType').toLowerCase(),
    source: value('source').toLowerCase(),
    preffix: value('preffix'),
    color: value('color'),
    underLineColor: value('underLineColor'),
    fontWeight: value('fontWeight'),
    bgColor: value('bgColor'),
    touchType: value('touchType'),
    touchValue: value('touchValue'),
    fontSize: value('fontSize'),
  }
}

/** A placeholder's value, which the service lists under the placeholder as it is written, or under its bare name. */
function tplParamValue(params: Readonly<Record<string, string>>, placeholder: string): string {
  const name = /^\$\{.+\}$/s.test(placeholder) ? placeholder.slice(2, -1) : placeholder
  return own(params, placeholder) ?? own(params, name) ?? ''
}
const own = (params: Readonly<Record<string, string>>, key: string) =>
  Object.hasOwn(params, key) ? params[key] : undefined

/** Whether a picture is shown: a local picture that is no emoji is the badge of a level, and starts at level 1. */
function isImageSegmentShown(style: Pick<TplStyle, 'source' | 'preffix'>, value: string): boolean {
  if (!value) return false
  return style.source !== 'local' || style.preffix === 'emoji' || (parseDecimal(value) ?? 0) >= 1
}

const styleFields = [
  'color',
  'underline',
  'fontWeight',
  'touchType',
  'touchValue',
  'fontSize',
  'bgColor',
] as const

/** Joins neighbouring texts of one style. */
function mergeAdjacentSegments(segments: readonly TplSegment[]): TplSegment[] {
  const merged: TplSegment[] = []
  for (const segment of segments) {
    const last = merged.at(-1)
    if (
      last &&
      !last.isImage &&
      !segment.isImage &&
      styleFields.every((name) => last[name] === segment[name])
    ) {
      merged[merged.length - 1] = { ...last, text: last.text + segment.text }
    } else merged.push(segment)
  }
  return merged
}
