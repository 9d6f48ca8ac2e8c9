import type { ChangeEvent, Ref } from 'react'
import { takeTyped } from '~/ui/controls/typing'
import { digitsOnly, formatPhoneNumber, MOBILE_LENGTH, withoutCountryCode } from './phoneRules'

interface Props {
  /** Digits only. */
  phone: string
  onChange: (text: string) => void
  onEnter: () => void
  ref: Ref<HTMLInputElement>
}

/** The field for the phone number. The phone suggests its own number. */
export function PhoneInput({ phone, onChange, onEnter, ref }: Props) {
  const type = ({ target, nativeEvent }: ChangeEvent<HTMLInputElement>) => {
    const { inputType } = nativeEvent as InputEvent
    if (inputType?.startsWith('delete') && digitsOnly(target.value) === phone) {
      deleteDigit(target, inputType === 'deleteContentForward')
    }
    onChange(takeTyped(target, MOBILE_LENGTH, withoutCountryCode, formatPhoneNumber))
  }
  return (
    <input
      ref={ref}
      value={formatPhoneNumber(phone)}
      onChange={type}
      onKeyDown={(event) => event.key === 'Enter' && onEnter()}
      placeholder="请输入手机号"
      type="tel"
      inputMode="numeric"
      autoComplete="tel-national"
      enterKeyHint="next"
      aria-label="手机号"
    />
  )
}

/** Deletes the digit beside the cursor: whoever has deleted a space between the groups meant that one. */
function deleteDigit(field: HTMLInputElement, isForward: boolean): void {
  const { value, selectionEnd } = field
  const place = (selectionEnd ?? value.length) - (isForward ? 0 : 1)
  field.value = value.slice(0, place) + value.slice(place + 1)
  field.setSelectionRange(place, place)
}
