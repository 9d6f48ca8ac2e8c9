import type { Ref } from 'react'
import { handleTouchAction } from '~/navigation/handleTouchAction'
import { TabBar } from '~/ui/controls/TabBar'
import { Asset } from '~/ui/pictures/Asset'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { showFilterSheet } from '../filter/showFilterSheet'
import type { HomeFeature } from '../info/HomeInfo'
import css from './HomeHeader.module.css'

interface Props {
  /** Undefined while they load. */
  features: readonly HomeFeature[] | undefined
  tabs: readonly string[]
  selected: number
  onSelect: (index: number) => void
  /** The header moves up by as many pixels as its CSS variable `--collapsed` says. */
  ref: Ref<HTMLElement>
}

/** Title and entries, which scroll away with the list, and the tabs below them, which stay. */
export function HomeHeader({ features, tabs, selected, onSelect, ref }: Props) {
  return (
    <header ref={ref} className={css.header}>
      <Asset name="assets/images/common/bg_main_top.webp" className={css.ground} />
      <div className={css.top}>
        <Asset
          name="assets/images/friends/icon_home_top_title.webp"
          label="交友"
          height={28}
          className={css.title}
        />
        {!features && (
          <div className={css.strip}>
            {['a', 'b', 'c', 'd'].map((key) => (
              <span key={key} className={css.awaited} />
            ))}
          </div>
        )}
        {features && features.length > 0 && (
          <div className={css.strip}>
            {features.map(({ dynamicUrl, title, touchType, touchValue }, index) => (
              <button
                key={index}
                type="button"
                aria-label={title}
                className={css.feature}
                onClick={() => handleTouchAction(touchType, touchValue, title)}
              >
                <NetworkImageView url={dynamicUrl} width={90} height={95} radius={12} eager />
              </button>
            ))}
          </div>
        )}
      </div>
      <div className={css.bar}>
        <TabBar tabs={tabs} selected={selected} onSelect={onSelect} label="交友" className={css.tabs} />
        <button type="button" className={css.filter} onClick={() => void showFilterSheet()}>
          <Asset name="assets/images/common/ic_home_filter.png" width={13} height={13} />
          筛选
        </button>
      </div>
    </header>
  )
}
