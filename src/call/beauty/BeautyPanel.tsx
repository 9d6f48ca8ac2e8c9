import { type CSSProperties, useEffect } from 'react'
import { Asset } from '~/ui/pictures/Asset'
import { useWatch } from '~/ui/useWatch'
import { beautySettings } from './BeautyNotifier'
import css from './BeautyPanel.module.css'
import { type BeautyItemSpec, itemsOf } from './beautyItems'

const offered = itemsOf('beauty').filter(({ item }) => item === 'beautyWhiten' || item === 'beautySmooth')

/**
 * The panel in which users choose the effects on their picture and the strength of each. In a call it floats over the
 * page.
 */
export function BeautyPanel({ floats = false }: { floats?: boolean }) {
  const { primaryValues, selectedItems, unsupported } = useWatch(beautySettings)
  useEffect(() => void beautySettings().load(), [])
  const chosen = offered.find(({ item }) => item === selectedItems.beauty) ?? offered[0]
  if (!chosen) return null
  return (
    <div className={css.panel} data-floats={floats}>
      {unsupported ? (
        <p className={css.note}>当前设备不支持美颜，将显示原始画面</p>
      ) : (
        <Intensity {...chosen} value={primaryValues[chosen.item] ?? 0} />
      )}
      <section className={css.sheet}>
        <h2 className={css.title}>美颜</h2>
        <div className={css.items}>
          {offered.map(({ item, name, icon }) => (
            <button
              type="button"
              key={item}
              className={css.item}
              aria-pressed={item === chosen.item}
              onClick={() => void beautySettings().selectItem('beauty', item)}
            >
              <Asset
                name={`packages/bytedance_beauty/assets/images/beauty_native/${icon}`}
                width={48}
                height={48}
              />
              {name}
            </button>
          ))}
        </div>
      </section>
    </div>
  )
}

function Intensity({ name, item, centred, value }: BeautyItemSpec & { value: number }) {
  return (
    <div className={css.intensity}>
      <input
        type="range"
        aria-label={name}
        min={0}
        max={1}
        step={0.01}
        value={value}
        style={{ '--value': value } as CSSProperties}
        onChange={({ target }) => void beautySettings().setIntensity(item, Number(target.value))}
      />
      <output>{Math.round(value * 100) - (centred ? 50 : 0)}</output>
    </div>
  )
}
