import { useWatch } from '~/ui/useWatch'
import type { PhoneLoginNotifier } from './PhoneLoginNotifier'
import css from './ResendText.module.css'
import { usePasting } from './usePasting'

/** A tap sends another code once the countdown is over; a long press pastes the code from the clipboard. */
export function ResendText({ login }: { login: PhoneLoginNotifier }) {
  const countdown = useWatch(login, (state) => state.countdown)
  const { gesture, isLong } = usePasting(login)
  return (
    <button
      type="button"
      className={css.resend}
      aria-disabled={countdown > 0}
      {...gesture}
      onClick={({ detail }) => {
        const byKey = detail === 0
        if (countdown < 1 && (byKey || !isLong())) void login.sendSmsCode()
      }}
    >
      {countdown < 1 ? '发送验证码' : `${countdown}s 后重新发送`}
    </button>
  )
}
