import { typing } from '~/ui/controls/typing'
import { findMarkedRanges } from './findMarkedRanges'
import css from './HighlightTextField.module.css'

interface Props {
  text: string
  onChange: (text: string) => void
  hint: string
  maxLength: number
  /** Words that are shown in red wherever they occur, also while the user goes on typing. */
  markedWords: readonly string[]
}

/** A field that grows with its text. A text field has only one colour, so a copy behind it shows the marked words. */
export function HighlightTextField({ text, onChange, hint, maxLength, markedWords }: Props) {
  const ranges = findMarkedRanges(text, markedWords)
  return (
    <div className={css.field} data-marked={ranges.length > 0}>
      <div className={css.copy} aria-hidden="true" translate="no">
        {ranges.map(({ start, end }, i) => [
          text.slice(ranges[i - 1]?.end ?? 0, start),
          <mark key={start}>{text.slice(start, end)}</mark>,
        ])}
        {text.slice(ranges.at(-1)?.end ?? 0)}
        {/* This invisible character gives an empty last line its height. */}
        {'\u200b'}
      </div>
      <textarea
        value={text}
        placeholder={hint}
        aria-label="动态内容"
        aria-invalid={ranges.length > 0}
        {...typing(text, onChange, maxLength)}
      />
    </div>
  )
}
