import { Button } from '~/ui/controls/Button'
import { Asset } from '~/ui/pictures/Asset'
import { useWatch } from '~/ui/useWatch'
import { chooseHomeLayout, GRID, homeLayoutTypeProvider, LIST } from '../homeLayout'
import { AgeRangeSlider } from './AgeRangeSlider'
import css from './FilterSheet.module.css'
import { rangeText } from './SearchConfigNotifier'
import { useAgeFilter } from './useAgeFilter'

const layouts = [
  { type: LIST, label: '横排', icon: 'assets/images/friends/icon_home_layout_linear.png' },
  { type: GRID, label: '竖列', icon: 'assets/images/friends/icon_home_layout_grid.png' },
] as const

interface Props {
  close: () => void
}

/** Lets the user choose between rows and a grid, which changes at once, and the ages, which the button saves. */
export function FilterSheet({ close }: Props) {
  const chosen = useWatch(homeLayoutTypeProvider)
  const { range, change, save } = useAgeFilter(close)
  return (
    <div className={css.sheet}>
      <h2 className={css.title}>筛选</h2>
      <h3 className={css.heading}>排列样式</h3>
      <div className={css.layouts} role="radiogroup" aria-label="排列样式">
        {layouts.map(({ type, label, icon }) => {
          const isChosen = type === GRID ? chosen === GRID : chosen === null || chosen <= LIST
          return (
            <label key={type} className={css.layout} data-chosen={isChosen}>
              <input
                type="radio"
                name="layout"
                className={css.radio}
                checked={isChosen}
                readOnly
                // Until the user has chosen, people may stand in a grid although rows are marked.
                onClick={() => void chooseHomeLayout(type)}
              />
              <span className={css.box}>
                <Asset name={icon} width={34} height={40} fit="contain" />
                <Asset
                  name={`assets/images/friends/icon_agreement_${isChosen ? 'checked' : 'unchecked'}.png`}
                  width={16}
                  height={16}
                  className={css.mark}
                />
              </span>
              {label}
            </label>
          )
        })}
      </div>
      <h3 className={css.heading}>
        年龄<span className={css.range}>{rangeText(range)}</span>
      </h3>
      <AgeRangeSlider range={range} onChange={change} />
      <Button wide action={save} className={css.save}>
        确定
      </Button>
    </div>
  )
}
