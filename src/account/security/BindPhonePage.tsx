import { useState } from 'react'
import { currentEdition } from '~/core/editions'
import { usePage } from '~/navigation/usePage'
import { Button } from '~/ui/controls/Button'
import { ClearButton } from '~/ui/controls/ClearButton'
import { IconLabelCell } from '~/ui/controls/IconLabelCell'
import { NavBar } from '~/ui/controls/NavBar'
import { takeTyped } from '~/ui/controls/typing'
import { useWatch } from '~/ui/useWatch'
import { openAgreement } from '../agreements'
import { MOBILE_LENGTH, SMS_CODE_LENGTH, typedDigits, withoutCountryCode } from '../login/phoneRules'
import { BindPhoneNotifier, canSend, canSubmit } from './BindPhoneNotifier'
import css from './BindPhonePage.module.css'

const CLEAR = 'assets/images/mine/mine_icon_close_round_01.png'

/** Binds a phone number to the account; `mobile` is the number that is bound so far, if any. */
export default function BindPhonePage({ mobile }: { mobile: string | null }) {
  const { signal, pop } = usePage()
  const isChangeMode = Boolean(mobile?.trim())
  const [binding] = useState(() => new BindPhoneNotifier(isChangeMode, signal))
  const state = useWatch(binding)
  const submit = async () => {
    if (await binding.submitMobile()) pop(true)
  }
  return (
    <main className={css.page}>
      <NavBar />
      <div className={css.column}>
        <h1>手机绑定</h1>
        {isChangeMode ? (
          <p className={css.warning}>更换手机号后，下次登录需使用新手机号登录，当前绑定手机号：{mobile}</p>
        ) : (
          <p>为防止账号丢失以及方便找回，建议您绑定 手机号后再使用</p>
        )}
        <div className={css.field}>
          <input
            type="tel"
            inputMode="numeric"
            autoComplete="tel-national"
            placeholder="请输入手机号"
            aria-label="手机号"
            value={state.phone}
            onChange={(event) => binding.setPhone(takeTyped(event.target, MOBILE_LENGTH, withoutCountryCode))}
          />
          {state.phone && <ClearButton picture={CLEAR} onClear={() => binding.setPhone('')} />}
        </div>
        <div className={css.field}>
          <input
            inputMode="numeric"
            autoComplete="one-time-code"
            placeholder="请输入验证码"
            aria-label="验证码"
            value={state.code}
            onChange={(event) =>
              binding.setCode(
                takeTyped(event.target, SMS_CODE_LENGTH, (text) => typedDigits(text, state.code, '')),
              )
            }
            onKeyDown={(event) => event.key === 'Enter' && void submit()}
          />
          {state.code && <ClearButton picture={CLEAR} onClear={() => binding.setCode('')} />}
          <button
            type="button"
            className={css.send}
            aria-disabled={!canSend(state)}
            data-counting={state.secondsLeft > 0}
            onClick={() => canSend(state) && void binding.sendSmsCode()}
          >
            {state.secondsLeft > 0 ? `${state.secondsLeft}s` : state.hasSentCode ? '重新发送' : '发送验证码'}
          </button>
        </div>
        <Button
          wide
          height={54}
          className={css.submit}
          disabled={!canSubmit(state)}
          busy={state.isSubmitting}
          onClick={() => void submit()}
        >
          {isChangeMode ? '换绑手机号' : '绑定'}
        </Button>
        {isChangeMode && <p className={css.once}>仅限换绑1次，务必更换本人手机号</p>}
        <p className={css.uses}>实名认证手机号将用于以下功能</p>
        <ul className={css.features}>
          <li>
            <IconLabelCell
              label="安全认证"
              picture="assets/images/mine/icon_bind_save.png"
              fallback="check"
            />
          </li>
          <li>
            <IconLabelCell label="零钱提现" picture="assets/images/mine/icon_bind_cash.png" fallback="coin" />
          </li>
        </ul>
        <Agreements page={signal} />
      </div>
    </main>
  )
}

function Agreements({ page }: { page: AbortSignal }) {
  const { urls, brand } = currentEdition()
  const link = (title: string, path: string) => (
    <button type="button" onClick={() => openAgreement({ title, url: urls.web + path }, page)}>
      《{title}》
    </button>
  )
  return (
    <p className={css.agreements}>
      登录即代表同意{link('用户协议', brand.texts.userAgreement)}和
      {link('隐私政策', brand.texts.privacyPolicy)}
    </p>
  )
}
