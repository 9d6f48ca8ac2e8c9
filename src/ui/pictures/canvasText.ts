import { charactersOf } from '~/core/characters'

/** A text on a canvas, in two lines at most. */
export interface CanvasText {
  readonly content: string
  /** In units of the canvas, as the width. */
  readonly size: number
  readonly color: string
  readonly weight: number
  readonly align: 'left' | 'center' | 'right'
  /** Longer lines are broken; without a width only a line break in the text ends a line. */
  readonly width: number | null
}

const MOST_LINES = 2
const LINE_HEIGHT = 1.25

/** A canvas does not take the page's font by itself. */
export function setFont(
  context: CanvasRenderingContext2D,
  { size, weight }: Pick<CanvasText, 'size' | 'weight'>,
): void {
  context.font = `${weight} ${size}px ${getComputedStyle(document.body).fontFamily}`
}

/** Writes a text whose middle lies at a point. */
export function drawText(
  context: CanvasRenderingContext2D,
  text: CanvasText,
  middle: { x: number; y: number },
) {
  const { size, color, align, width } = text
  setFont(context, text)
  context.fillStyle = color
  context.textAlign = align
  context.textBaseline = 'middle'
  const widthOf = (line: string) => context.measureText(line).width
  const lines = breakLines(text.content, (line) => width === null || widthOf(line) <= width)
  const half = (width ?? Math.max(...lines.map(widthOf))) / 2
  const x = middle.x + { left: -half, center: 0, right: half }[align]
  for (const [at, line] of lines.entries()) {
    context.fillText(line, x, middle.y + (at - (lines.length - 1) / 2) * size * LINE_HEIGHT)
  }
}

/** What does not fit into the last line is cut, and three points say so. */
export function breakLines(text: string, fits: (line: string) => boolean): string[] {
  const lines: string[] = []
  let line: string[] = []
  for (const { segment } of charactersOf(text)) {
    if (segment !== '\n' && (line.length === 0 || fits([...line, segment].join('')))) line.push(segment)
    else if (lines.length + 1 === MOST_LINES) {
      while (line.length > 1 && !fits(`${line.join('')}...`)) line.pop()
      return [...lines, `${line.join('')}...`]
    } else {
      lines.push(line.join(''))
      line = segment === '\n' ? [] : [segment]
    }
  }
  return [...lines, line.join('')]
}
