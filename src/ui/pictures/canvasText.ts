import { charactersOf } from '~/core/characters'

/** A text on a canvas, in two lines at most. */
export interface CanvasText {
  readonly content: string
  /** The size of the letters, in units of the canvas like the width. */
  readonly size: number
  readonly color: string
  readonly weight: number
  readonly align: 'left' | 'center' | 'right'
  /** The width at which lines are broken; null when only a line break in the text ends a line. */
  readonly width: number | null
}

const MOST_LINES = 2
const LINE_HEIGHT = 1.25

/** Sets the page's font on a canvas, which does not take it by itself. */
export function setFont(
  context: CanvasRenderingContext2D,
  { size, weight }: Pick<CanvasText, 'size' | 'weight'>,
): void {
  context.font = `${weight} ${size}px ${getComputedStyle(document.body).fontFamily}`
}

/** Writes a text around a point, which is its middle. */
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

/** Breaks a text into lines. If the last line is too long, it is cut and ends with three points. */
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
