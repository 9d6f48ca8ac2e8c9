import { isJsonMap, parseDecimal, parseJsonMap } from '~/core/json'
import { emojiTable } from './emojiTable'
import { type ProcessedTpl, TplBean, type TplSegment } from './TplBean'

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

const emojiCode = /\[[a-zA-Z0-9\u4E00-\u9FA5]*\]/g
const placeholder = /\$\{[^}]+\}/g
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

/** Processes a template once; a processed one is given back as it is. */
export function parseSegments(template: TplBean): ProcessedTpl {
  const known = processed.get(template)
  if (known) return known
  const result: ProcessedTpl = { ...template, ...process(template) }
  processed.set(template, result)
  processed.set(result, result)
  return result
}

/** The template in the content of a "SystemMessage"; none when it holds no JSON object. */
export function decodeSystemMessageContent(content: string | null): ProcessedTpl | null {
  const json = parseJsonMap(content)
  return json && parseSegments(TplBean.read(json))
}

function process(template: TplBean): Pick<ProcessedTpl, 'touchType' | 'display' | 'realTxt' | 'segments'> {
  const styles = parseTplStyles(template.textStyles)
  const params: Record<string, string> = { ...template.textParams }
  const head = {
    touchType: template.touchType || template.textTouch,
    display: template.display || template.showType,
  }

  // Level badges never touch the text before them.
  let text = template.textTpl.replaceAll('${levelValue}', ' ${levelValue}')
  for (const [code] of text.matchAll(emojiCode)) {
    const picture = emojiTable.get(code)
    if (!picture) continue
    const key = `\${${code.slice(1, -1)}}`
    styles.set(key, { ...readStyle({}), el: key, styleType: 'img', source: 'local', preffix: 'emoji' })
    text = text.replaceAll(code, () => key)
    params[key] = picture
  }

  const found = text.match(placeholder)
  if (!found) {
    const realTxt = text.trim()
    return { ...head, realTxt, segments: realTxt ? [{ ...plain, text: realTxt }] : [] }
  }

  text = spaceImages(text, found, styles, params)
  const segments: TplSegment[] = []
  let realTxt = ''
  let end = 0
  const addText = (literal: string) => {
    if (!literal) return
    segments.push({ ...plain, text: literal })
    realTxt += literal
  }
  for (const match of text.matchAll(placeholder)) {
    addText(text.slice(end, match.index))
    end = match.index + match[0].length
    const value = tplParamValue(params, match[0])
    const style = styles.get(match[0])
    if (style?.styleType === 'img') {
      if (isImageSegmentShown(style, value)) {
        const { touchType, touchValue, source } = style
        segments.push({
          ...plain,
          isImage: true,
          imageSource: source,
          imageValue: value,
          touchType,
          touchValue,
        })
      }
    } else if (value) {
      segments.push(styledText(value, style))
      realTxt += value
    }
  }
  addText(text.slice(end))
  return { ...head, realTxt: tidy(realTxt), segments: mergeAdjacentSegments(segments) }
}

const tidy = (text: string) =>
  text
    .replace(/\s{2,}/g, ' ')
    .replace(/\s+([，。！？、])/g, '$1')
    .trim()

/** Puts spaces around pictures, and takes out the badges of a level that nobody has. */
function spaceImages(
  text: string,
  placeholders: string[],
  styles: ReadonlyMap<string, TplStyle>,
  params: Readonly<Record<string, string>>,
): string {
  for (const one of placeholders) {
    const style = styles.get(one)
    if (style?.styleType !== 'img') continue
    const value = tplParamValue(params, one)
    if (style.preffix === 'user-level' && (value === '' || value === '0')) {
      text = text.replaceAll(one, '')
      continue
    }
    if (style.source === 'remote' && one.includes('giftPic')) text = text.replaceAll(one, () => ` ${one}`)
    if (style.preffix !== 'emoji') text = text.replaceAll(one, () => `${one} `)
  }
  return text
}

function styledText(text: string, style: TplStyle | undefined): TplSegment {
  if (!style) return { ...plain, text }
  const { color, fontWeight, touchType, touchValue, fontSize, bgColor } = style
  const underline = style.underLineColor !== ''
  return { ...plain, text, color, underline, fontWeight, touchType, touchValue, fontSize, bgColor }
}

export function parseTplStyles(textStyles: string): Map<string, TplStyle> {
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
  const value = (key: string) => String(json[key] ?? '')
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

/** A placeholder's value, by the placeholder as written or else by its bare name. */
export function tplParamValue(params: Readonly<Record<string, string>>, placeholder: string): string {
  const name = /^\$\{.+\}$/s.test(placeholder) ? placeholder.slice(2, -1) : placeholder
  return own(params, placeholder) ?? own(params, name) ?? ''
}
const own = (params: Readonly<Record<string, string>>, key: string) =>
  Object.hasOwn(params, key) ? params[key] : undefined

/** A local picture that is no emoji is a level's badge: it shows from level 1. */
export function isImageSegmentShown(style: Pick<TplStyle, 'source' | 'preffix'>, value: string): boolean {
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
export function mergeAdjacentSegments(segments: readonly TplSegment[]): TplSegment[] {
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
