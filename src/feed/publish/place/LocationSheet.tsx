import { useEffect, useState } from 'react'
import { TextField } from '~/ui/controls/TextField'
import { openSheet } from '~/ui/dialogs/openDialog'
import { TitledSheet } from '~/ui/dialogs/TitledSheet'
import { dismissKeyboard } from '~/ui/helpers/dismissKeyboard'
import { LoadingSpinner } from '~/ui/motion/LoadingSpinner'
import { Asset } from '~/ui/pictures/Asset'
import { useWatch } from '~/ui/useWatch'
import { type LocationOption, locationOptionKey, type Place, type Position } from './LocationOption'
import css from './LocationSheet.module.css'
import { PlaceSearchNotifier } from './PlaceSearchNotifier'

/** Lets the user choose a place around a position. Resolves with undefined when they choose none. */
export function showLocationSheet(
  around: Position,
  chosen: Place | null,
  signal: AbortSignal,
): Promise<Place | undefined> {
  return openSheet<Place>((close, closed) => <LocationSheet {...{ around, chosen, close, closed }} />, {
    label: '添加位置',
    signal,
  })
}

interface Props {
  around: Position
  chosen: Place | null
  close: (place?: Place) => void
  closed: AbortSignal
}

function LocationSheet({ around, chosen, close, closed }: Props) {
  const [places] = useState(() => new PlaceSearchNotifier(around, chosen, closed))
  const { options, loading, keyword } = useWatch(places)
  const [text, setText] = useState('')
  useEffect(() => void places.search(''), [places])
  const search = () => {
    dismissKeyboard()
    void places.search(text)
  }
  return (
    <TitledSheet title="添加位置" onClose={() => close()}>
      <TextField
        value={text}
        onChange={setText}
        onEnter={search}
        hint="搜索附近位置"
        className={css.field}
        before={
          <Asset name="assets/images/dynamic_publish/icon_search_small_01.png" width={16} height={16} />
        }
        after={
          <button type="button" className={css.search} onClick={search}>
            搜索
          </button>
        }
      />
      <div className={css.body}>
        {loading ? (
          <LoadingSpinner kind="footer" />
        ) : options.length === 0 ? (
          <p className={css.empty}>{keyword ? '暂无相关位置' : '暂无附近位置'}</p>
        ) : (
          options.map((option) => <Row key={locationOptionKey(option)} option={option} onChoose={close} />)
        )}
      </div>
    </TitledSheet>
  )
}

function Row({ option, onChoose }: { option: LocationOption; onChoose: (place: Place) => void }) {
  const { title, subtitle, place } = option
  return (
    <button
      type="button"
      className={css.row}
      disabled={place === null}
      onClick={() => place && onChoose(place)}
    >
      <Asset name="assets/images/dynamic_publish/icon_dynamic_location_grey.png" width={18} height={18} />
      <span className={css.words}>
        <strong>{title}</strong>
        <span>{subtitle}</span>
      </span>
    </button>
  )
}
