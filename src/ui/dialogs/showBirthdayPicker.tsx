import { useState } from 'react'
import { adultBirthdays, clampDate, type DateRange, startOfDay } from '~/core/calendar'
import { currentEdition } from '~/core/editions'
import { WheelPicker } from '../controls/WheelPicker'
import { dateWheels } from './dateWheels'
import { type CloseDialog, openSheet } from './openDialog'
import { PickerSheet } from './PickerSheet'

interface Options extends Partial<DateRange> {
  /** A line below the title, which usually says how old users have to be. */
  note?: string
  signal?: AbortSignal
}

/** Lets the user choose a day; null when the sheet is dismissed. */
export async function showBirthdayPicker(
  initial: Date,
  { note = `*满18岁才能使用${currentEdition().name}*`, signal, ...given }: Options = {},
): Promise<Date | null> {
  const { earliest, latest } = { ...adultBirthdays(), ...given }
  const range = { earliest: startOfDay(earliest), latest: startOfDay(latest) }
  const start = clampDate(startOfDay(initial), range)
  const day = await openSheet<Date>(
    (close) => <BirthdayPickerSheet start={start} range={range} note={note} close={close} />,
    {
      label: '选择生日',
      barrier: 'light',
      signal,
    },
  )
  return day ?? null
}

interface Props {
  start: Date
  range: DateRange
  note: string
  close: CloseDialog<Date>
}

function BirthdayPickerSheet({ start, range, note, close }: Props) {
  const [day, setDay] = useState(start)
  return (
    <PickerSheet title="选择生日" note={note} onConfirm={() => close(day)}>
      {dateWheels(day, range).map(({ label, rows, index }, wheel) => (
        <WheelPicker
          key={label}
          label={label}
          rows={rows}
          index={index}
          // Two wheels may turn at the same time: each changes the newest day.
          onChange={(row) => setDay((now) => dateWheels(now, range)[wheel]?.turn(row) ?? now)}
        />
      ))}
    </PickerSheet>
  )
}
