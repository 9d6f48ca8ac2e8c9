import type { CSSProperties, ReactNode } from 'react'
import { parseHexColor } from '~/ui/helpers/colors'
import { Asset } from '~/ui/pictures/Asset'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { parseSegments } from '../models/parseSegments'
import type { TplBean, TplSegment } from '../models/TplBean'
import css from './TemplateRichTextView.module.css'

interface Props {
  template: TplBean
  /** The colour of segments without a colour of their own. */
  color?: string
  fontSize?: number
  lineHeight?: number
  /** The most lines; a longer text ends in an ellipsis. */
  maxLines?: number
  /** Called for a tap on a link, usually `handleTouchAction`; without it there are no links. */
  onLink?: (touchType: string, touchValue: string) => unknown
  className?: string
}

/** A short text of the service in its colours, with its pictures and links. */
export function TemplateRichTextView({ template, maxLines, onLink, ...look }: Props) {
  const { color, fontSize = 14, lineHeight = 1.2 } = look
  const { segments, touchType, touchValue } = parseSegments(template)
  const contentOf = (segment: TplSegment) =>
    segment.isImage ? <Picture {...segment} size={1.3 * fontSize} /> : segment.text
  // The action of the whole text holds for all of it, unless a segment has another action.
  const isOneLink = segments.every(
    (segment) => !segment.touchType || (segment.touchType === touchType && segment.touchValue === touchValue),
  )
  const text = segments.map((segment, index) =>
    isOneLink || !segment.touchType ? (
      <span key={index} style={styleOf(segment)}>
        {contentOf(segment)}
      </span>
    ) : (
      <Link key={index} {...segment} onLink={onLink} style={styleOf(segment)}>
        {contentOf(segment)}
      </Link>
    ),
  )
  return (
    <span
      className={`${css.text} ${maxLines ? css.cut : ''} ${look.className ?? ''}`}
      style={{ color, fontSize: inRem(fontSize), lineHeight, WebkitLineClamp: maxLines }}
    >
      {isOneLink && touchType ? (
        <Link touchType={touchType} touchValue={touchValue} onLink={onLink}>
          {text}
        </Link>
      ) : (
        text
      )}
    </span>
  )
}

interface LinkProps extends Pick<TplSegment, 'touchType' | 'touchValue'>, Pick<Props, 'onLink'> {
  style?: CSSProperties
  children: ReactNode
}

function Link({ touchType, touchValue, onLink, style, children }: LinkProps) {
  if (!onLink) return <span style={style}>{children}</span>
  return (
    <button
      type="button"
      className={css.link}
      style={style}
      onClick={(event) => {
        event.stopPropagation()
        onLink(touchType, touchValue)
      }}
    >
      {children}
    </button>
  )
}

/** A size that grows with the text size that the user has chosen. */
const inRem = (pixels: number) => `${pixels / 16}rem`

/** The style of a segment. It comes from outside, so only values that can be read as a colour or a size are used. */
function styleOf({ color, fontSize, fontWeight, underline }: TplSegment): CSSProperties {
  const size = Number(fontSize)
  return {
    color: parseHexColor(color) ?? undefined,
    fontSize: size >= 8 && size <= 40 ? inRem(size) : undefined,
    fontWeight: fontWeight === 'bold' || Number(fontWeight) >= 600 ? 700 : undefined,
    textDecoration: underline ? 'underline' : undefined,
  }
}

/** The beginnings of the names of the app's own pictures. */
const ownFolder = /^(?:assets|packages)\//

function Picture({ imageSource, imageValue, size }: TplSegment & { size: number }) {
  const look = { width: size, height: size, className: css.picture }
  if (imageSource !== 'remote') {
    // A local picture is an emoji, or the badge of a level.
    if (/^\d+$/.test(imageValue)) return <b className={css.level}>Lv.{imageValue}</b>
    if (ownFolder.test(imageValue)) return <Asset name={imageValue} {...look} />
  }
  // Also what a stranger calls local, such as a foreign address, is only a path on the service's host.
  return <NetworkImageView url={imageValue} {...look} />
}
