import { useState } from 'react'
import { WheelPicker } from '../controls/WheelPicker'
import { type CloseDialog, openSheet } from './openDialog'
import { PickerSheet } from './PickerSheet'

export interface OptionItem<T> {
  readonly value: T
  readonly label: string
}

/**
 * Lets the user turn a wheel to one of the options; gives null when the sheet is dismissed.
 *
 *     const chosen = await showOptionPicker('选择学历', options, { start, signal })
 */
export async function showOptionPicker<T>(
  title: string,
  options: readonly OptionItem<T>[],
  { start = 0, signal }: { start?: number; signal?: AbortSignal } = {},
): Promise<OptionItem<T> | null> {
  if (options.length === 0) return null
  const chosen = await openSheet<OptionItem<T>>(
    (close) => <OptionSheet title={title} options={options} start={start} close={close} />,
    { label: title, signal },
  )
  return chosen ?? null
}

interface Props<T> {
  title: string
  options: readonly OptionItem<T>[]
  start: number
  close: CloseDialog<OptionItem<T>>
}

function OptionSheet<T>({ title, options, start, close }: Props<T>) {
  const [index, setIndex] = useState(Math.max(0, Math.min(start, options.length - 1)))
  return (
    <PickerSheet title={title} onConfirm={() => close(options[index])}>
      <WheelPicker
        label={title}
        rows={options.map((option) => option.label)}
        index={index}
        onChange={setIndex}
      />
    </PickerSheet>
  )
}
