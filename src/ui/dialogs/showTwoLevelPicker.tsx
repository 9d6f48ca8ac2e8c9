import { useState } from 'react'
import { WheelPicker } from '../controls/WheelPicker'
import { type CloseDialog, openSheet } from './openDialog'
import { PickerSheet } from './PickerSheet'

export interface TwoLevelOption {
  readonly label: string
  /** The rows of the second wheel while this entry is chosen. */
  readonly children?: readonly { readonly label: string }[]
}

export interface TwoLevelPickerResult {
  /** The chosen label of each wheel that was shown. */
  readonly labels: readonly string[]
  readonly first: number
  readonly second: number
}

/**
 * Lets the user choose on two wheels, of which the second follows the first, such as province and city. Null when
 * dismissed.
 */
export async function showTwoLevelPicker(
  title: string,
  options: readonly TwoLevelOption[],
  { initial = [], signal }: { initial?: readonly string[]; signal?: AbortSignal } = {},
): Promise<TwoLevelPickerResult | null> {
  if (options.length === 0) return null
  const result = await openSheet<TwoLevelPickerResult>(
    (close) => <TwoLevelPickerSheet title={title} options={options} initial={initial} close={close} />,
    { label: title, signal },
  )
  return result ?? null
}

interface Props {
  title: string
  options: readonly TwoLevelOption[]
  initial: readonly string[]
  close: CloseDialog<TwoLevelPickerResult>
}

const labelsOf = (options: readonly { label: string }[] = []) => options.map((option) => option.label)

function TwoLevelPickerSheet({ title, options, initial, close }: Props) {
  const labels = labelsOf(options)
  const [[first, second], choose] = useState(() => {
    const start = Math.max(0, labels.indexOf(initial[0] ?? ''))
    return [start, Math.max(0, labelsOf(options[start]?.children).indexOf(initial[1] ?? ''))] as const
  })
  const children = labelsOf(options[first]?.children)
  const confirm = () =>
    close({ labels: [labels[first] ?? '', ...children.slice(second, second + 1)], first, second })
  return (
    <PickerSheet title={title} onConfirm={confirm}>
      <WheelPicker label={title} rows={labels} index={first} onChange={(row) => choose([row, 0])} />
      {children.length > 0 && (
        <WheelPicker
          key={first}
          label={labels[first] ?? title}
          rows={children}
          index={second}
          onChange={(row) => choose(([chosen]) => [chosen, row])}
        />
      )}
    </PickerSheet>
  )
}
