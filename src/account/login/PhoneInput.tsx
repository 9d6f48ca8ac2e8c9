import type { Ref } from 'react'
import { formatPhoneNumber } from './phoneRules'

interface Props {
  /** Digits only. */
  phone: string
  onChange: (text: string) => void
  onEnter: () => void
  ref: Ref<HTMLInputElement>
}

/** The field for the phone number. The phone suggests its own number. */
export const PhoneInput = ({ phone, onChange, onEnter, ref }: Props) => (
  <input
    ref={ref}
    value={formatPhoneNumber(phone)}
    onChange={(event) => onChange(event.target.value)}
    onKeyDown={(event) => event.key === 'Enter' && onEnter()}
    placeholder="请输入手机号"
    type="tel"
    inputMode="numeric"
    autoComplete="tel-national"
    enterKeyHint="next"
    aria-label="手机号"
  />
)
