import { Button } from '~/ui/controls/Button'
import css from './AgeFilterSheet.module.css'
import { AgeRangeSlider } from './AgeRangeSlider'
import { rangeText } from './SearchConfigNotifier'
import { useAgeFilter } from './useAgeFilter'

interface Props {
  close: () => void
}

/** The filter of the edition without a grid: it has only the ages. */
export function AgeFilterSheet({ close }: Props) {
  const { range, change, save } = useAgeFilter(close)
  return (
    <div className={css.sheet}>
      <i className={css.handle} />
      <h2 className={css.title}>筛选</h2>
      <p className={css.range}>年龄 {rangeText(range)}</p>
      <AgeRangeSlider range={range} onChange={change} />
      <Button wide action={save} className={css.save}>
        确定
      </Button>
    </div>
  )
}
