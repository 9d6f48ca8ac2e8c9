import { useEffect, useRef } from 'react'
import { useBack, usePage } from '~/navigation/usePage'
import { Button } from '~/ui/controls/Button'
import { ClearButton } from '~/ui/controls/ClearButton'
import { Asset } from '~/ui/pictures/Asset'
import { BasicIcon } from '~/ui/pictures/BasicIcon'
import { useWatch } from '~/ui/useWatch'
import { PhoneInput } from './PhoneInput'
import { canGoOn, isBusy } from './PhoneLoginNotifier'
import css from './PhoneLoginPage.module.css'
import { formatPhoneNumber } from './phoneRules'
import { ResendText } from './ResendText'
import { SmsCodeBoxes } from './SmsCodeBoxes'
import { usePhoneLogin } from './usePhoneLogin'

/** Login by phone number: first the number, then the code from the SMS. */
export default function PhoneLoginPage() {
  const { pop } = usePage()
  const login = usePhoneLogin()
  const state = useWatch(login)
  const { phone, code, refused, step } = state
  const field = useRef<HTMLInputElement>(null)

  // biome-ignore lint/correctness/useExhaustiveDependencies: each step has a field of its own
  useEffect(() => field.current?.focus({ preventScroll: true }), [step])
  useBack(() => login.backToPhone())

  const logIn = async () => {
    await login.loginByPhone()
    if (code === login.state.refused) field.current?.focus()
  }
  const goOn = () => {
    if (!canGoOn(login.state)) return
    void (step === 'phone' ? login.sendSmsCode() : logIn())
  }
  return (
    <main className={css.page}>
      <Asset name="assets/images/common/bg_login_top2.webp" className={css.picture} />
      <button
        type="button"
        className={css.back}
        aria-label="返回"
        onClick={() => login.backToPhone() || pop()}
      >
        <Asset
          name="assets/images/common/icon_back_black_01.png"
          width={24}
          height={24}
          fallback={<BasicIcon name="back" />}
        />
      </button>
      <div className={css.column}>
        <h1 className={css.heading}>
          {step === 'phone' ? 'Hi，你的 \n手机号码是？' : '你收到的\n短信验证码是？'}
        </h1>
        {step === 'phone' ? (
          <div className={css.phone}>
            <PhoneInput ref={field} phone={phone} onChange={(text) => login.setPhone(text)} onEnter={goOn} />
            {phone !== '' && (
              <span className={css.clear}>
                <ClearButton
                  onClear={() => {
                    login.setPhone('')
                    field.current?.focus()
                  }}
                />
              </span>
            )}
          </div>
        ) : (
          <>
            <p className={css.sentTo}>已发送至 {formatPhoneNumber(phone)}</p>
            <SmsCodeBoxes
              ref={field}
              value={code}
              refused={refused}
              onChange={(digits) => login.setCode(digits)}
              onEnter={goOn}
            />
            <ResendText login={login} />
          </>
        )}
        <Button wide disabled={!canGoOn(state)} busy={isBusy(state)} className={css.button} onClick={goOn}>
          {step === 'phone' ? '发送验证码' : '登录'}
        </Button>
      </div>
    </main>
  )
}
