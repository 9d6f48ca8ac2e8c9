import type { Ref } from 'react'
import { handleTouchAction } from '~/navigation/handleTouchAction'
import { Asset } from '~/ui/pictures/Asset'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { PageTopBackground } from '~/ui/pictures/PageTopBackground'
import { showFilterSheet } from '../filter/showFilterSheet'
import type { HomeFeature } from '../info/HomeInfo'
import css from './HomeHeader.module.css'
import type { HomeLook } from './HomeLook'

interface Props {
  look: HomeLook['header']
  /** The entries; undefined while they load. */
  features: readonly HomeFeature[] | undefined
  tabs: readonly string[]
  selected: number
  onSelect: (index: number) => void
  /** The header moves up by as many pixels as its CSS variable `--collapsed` says. */
  ref: Ref<HTMLElement>
}

/**
 * The head of the home page: title and entries, which scroll away with the list, and below them the tabs, which stay.
 */
export function HomeHeader({ look, features, tabs, selected, onSelect, ref }: Props) {
  const { title, entry, Tabs, filter } = look
  return (
    <header ref={ref} className={css.header}>
      <PageTopBackground className={css.ground} />
      <div className={css.top}>
        {title && <Asset {...title} className={css.title} />}
        {!features && (
          <div className={css.strip}>
            {['a', 'b', 'c', 'd'].map((key) => (
              <span key={key} className={css.awaited} style={entry} />
            ))}
          </div>
        )}
        {features && features.length > 0 && (
          <div className={css.strip}>
            {features.map(({ dynamicUrl, title: name, touchType, touchValue }, index) => (
              <button
                key={index}
                type="button"
                aria-label={name}
                className={css.feature}
                onClick={() => handleTouchAction(touchType, touchValue, name)}
              >
                <NetworkImageView url={dynamicUrl} {...entry} radius={12} eager />
              </button>
            ))}
          </div>
        )}
      </div>
      <div className={css.bar}>
        <Tabs tabs={tabs} selected={selected} onSelect={onSelect} label="交友" />
        <button type="button" className={css.filter} onClick={() => void showFilterSheet()}>
          <Asset {...filter} />
          筛选
        </button>
      </div>
    </header>
  )
}
