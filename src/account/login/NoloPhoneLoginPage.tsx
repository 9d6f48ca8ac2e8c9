import { useEffect, useRef } from 'react'
import { usePage } from '~/navigation/usePage'
import { Button } from '~/ui/controls/Button'
import { ClearButton } from '~/ui/controls/ClearButton'
import { takeTyped } from '~/ui/controls/typing'
import { useWatch } from '~/ui/useWatch'
import { NoloEntryPage } from '../nolo/NoloEntryPage'
import { noloPicture } from '../nolo/noloPicture'
import css from './NoloPhoneLoginPage.module.css'
import { PhoneInput } from './PhoneInput'
import { isValidPhoneNumber, SMS_CODE_LENGTH, typedDigits } from './phoneRules'
import { usePasting } from './usePasting'
import { usePhoneLogin } from './usePhoneLogin'

/** Login by phone number in the `nolo` edition: the number and its code stand on one page. */
export default function NoloPhoneLoginPage() {
  const { pop } = usePage()
  const login = usePhoneLogin()
  const { phone, code, refused, step, countdown, sending, loggingIn } = useWatch(login)
  const { gesture } = usePasting(login)
  const phoneField = useRef<HTMLInputElement>(null)
  const codeField = useRef<HTMLInputElement>(null)
  useEffect(() => {
    const field = step === 'phone' ? phoneField : codeField
    field.current?.focus({ preventScroll: true })
  }, [step])

  const busy = sending || loggingIn
  const canSend = !busy && countdown < 1 && phone.length === 11
  const canLogIn = !busy && phone.length === 11 && code.length === 4

  const sendCode = async () => {
    if (!canSend) return
    const isWrong = !isValidPhoneNumber(phone)
    await login.sendSmsCode()
    if (isWrong) login.setPhone('')
    else if (login.state.step === 'code') codeField.current?.focus()
  }
  const logIn = async () => {
    if (!canLogIn) return
    if (await login.loginOrClearCode()) codeField.current?.focus()
  }
  return (
    <NoloEntryPage busy={busy} onBack={() => pop()}>
      <h1 className={css.title}>手机号登录</h1>
      <div className={css.row}>
        <PhoneInput
          ref={phoneField}
          phone={phone}
          onChange={(text) => login.setPhone(text)}
          onEnter={() => void sendCode()}
        />
        {phone !== '' && (
          <ClearButton
            picture={noloPicture('icon_register_close.png')}
            onClear={() => {
              login.setPhone('')
              phoneField.current?.focus()
            }}
          />
        )}
      </div>
      <div className={css.row}>
        <input
          ref={codeField}
          value={code}
          onChange={({ target }) =>
            login.setCode(takeTyped(target, SMS_CODE_LENGTH, (text) => typedDigits(text, code, refused)))
          }
          onKeyDown={(event) => event.key === 'Enter' && void logIn()}
          {...gesture}
          placeholder="请输入验证码"
          inputMode="numeric"
          autoComplete="one-time-code"
          enterKeyHint="go"
          aria-label="短信验证码"
        />
        <button type="button" className={css.send} disabled={!canSend} onClick={() => void sendCode()}>
          {countdown < 1 ? '发送验证码' : `${countdown}s后重新发送`}
        </button>
      </div>
      <Button wide className={css.button} disabled={!canLogIn} onClick={() => void logIn()}>
        登录
      </Button>
    </NoloEntryPage>
  )
}
