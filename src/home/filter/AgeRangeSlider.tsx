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
  // Where both thumbs lie at the top of the scale, only the lower one can still move, so it lies on top.
  const isLowerOnTop = min > (YOUNGEST + OLDEST) / 2
  const thumb = (label: string, value: number, isOnTop: boolean, change: (age: number) => void) => (
    <input
      type="range"
      aria-label={label}
      min={YOUNGEST}
      max={OLDEST}
      step={1}
      value={value}
      aria-valuetext={ageText(value)}
      className={css.thumb}
      style={{ zIndex: isOnTop ? 2 : 1 }}
      onChange={(event) => change(Number(event.target.value))}
    />
  )
  return (
    <div className={css.slider} style={{ '--from': share(min), '--to': share(max) } as CSSProperties}>
      <span className={css.track} />
      {thumb('最小年龄', min, isLowerOnTop, (age) => onChange({ min: Math.min(age, max), max }))}
      {thumb('最大年龄', max, !isLowerOnTop, (age) => onChange({ min, max: Math.max(age, min) }))}
    </div>
  )
}
