import { useRef } from 'react'
import { useWatch } from '~/ui/useWatch'
import type { PhoneLoginNotifier } from './PhoneLoginNotifier'
import css from './ResendText.module.css'

const LONG_PRESS_MS = 500

/** A tap sends another code once the countdown is over; a long press pastes the code from the clipboard. */
export function ResendText({ login }: { login: PhoneLoginNotifier }) {
  const countdown = useWatch(login, (state) => state.countdown)
  const pressedAt = useRef(0)
  const isLong = () => performance.now() - pressedAt.current >= LONG_PRESS_MS
  return (
    <button
      type="button"
      className={css.resend}
      aria-disabled={countdown > 0}
      onPointerDown={() => {
        pressedAt.current = performance.now()
      }}
      // Only the end of a touch counts as the gesture that browsers want before the clipboard is read.
      onPointerUp={() => {
        if (isLong()) void login.pasteSmsCodeFromClipboard()
      }}
      onContextMenu={(event) => event.preventDefault()}
      onClick={({ detail }) => {
        const byKey = detail === 0
        if (countdown < 1 && (byKey || !isLong())) void login.sendSmsCode()
      }}
    >
      {countdown < 1 ? '发送验证码' : `${countdown}s 后重新发送`}
    </button>
  )
}
