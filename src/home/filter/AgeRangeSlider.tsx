import type { CSSProperties } from 'react'
import css from './AgeRangeSlider.module.css'
import { type AgeRange, ageText, OLDEST, YOUNGEST } from './SearchConfigNotifier'

interface Props {
  range: AgeRange
  onChange: (range: AgeRange) => void
}

const share = (age: number) => (age - YOUNGEST) / (OLDEST - YOUNGEST)

/** A slider with a thumb for the lowest and one for the highest age. */
export function AgeRangeSlider({ range: { min, max }, onChange }: Props) {
  const thumb = (label: string, value: number, change: (age: number) => void) => (
    <input
      type="range"
      aria-label={label}
      min={YOUNGEST}
      max={OLDEST}
      step={1}
      value={value}
      aria-valuetext={ageText(value)}
      className={css.thumb}
      // Where both thumbs lie at the top of the scale, the lower one must be on top to be moved.
      style={{ zIndex: value === min && min > (YOUNGEST + OLDEST) / 2 ? 2 : undefined }}
      onChange={(event) => change(Number(event.target.value))}
    />
  )
  return (
    <div className={css.slider} style={{ '--from': share(min), '--to': share(max) } as CSSProperties}>
      <span className={css.track} />
      {thumb('最小年龄', min, (age) => onChange({ min: Math.min(age, max), max }))}
      {thumb('最大年龄', max, (age) => onChange({ min, max: Math.max(age, min) }))}
    </div>
  )
}
