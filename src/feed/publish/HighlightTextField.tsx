import { typing } from '~/ui/controls/TextField'
import { findMarkedRanges } from './findMarkedRanges'
import css from './HighlightTextField.module.css'

interface Props {
  text: string
  onChange: (text: string) => void
  hint: string
  maxLength: number
  /** Words that are red wherever they stand, also while the user types on. */
  markedWords: readonly string[]
}

/** A field that grows with its text. A text field has one colour: marked words are drawn by a copy behind it. */
export function HighlightTextField({ text, onChange, hint, maxLength, markedWords }: Props) {
  const ranges = findMarkedRanges(text, markedWords)
  return (
    <div className={css.field} data-marked={ranges.length > 0}>
      <div className={css.copy} aria-hidden="true">
        {ranges.map(({ start, end }, i) => [
          text.slice(ranges[i - 1]?.end ?? 0, start),
          <mark key={start}>{text.slice(start, end)}</mark>,
        ])}
        {text.slice(ranges.at(-1)?.end ?? 0)}
        {/* A last line that is still empty has its height too. */}
        {'\u200b'}
      </div>
      <textarea
        value={text}
        placeholder={hint}
        aria-label="动态内容"
        aria-invalid={ranges.length > 0}
        {...typing(onChange, maxLength)}
      />
    </div>
  )
}
