import { useEffect, useRef, useState } from 'react'
import { SmsCodeBoxes } from '~/account/login/SmsCodeBoxes'
import type { TeenagerPage } from '~/core/appState'
import { Button } from '~/ui/controls/Button'
import { showToast } from '~/ui/feedback/toast'
import { Icon } from '~/ui/pictures/Icon'
import { PageTopBackground } from '~/ui/pictures/PageTopBackground'
import { useGuarded } from '~/ui/useGuarded'
import { teenagerMode } from './TeenagerModeNotifier'
import css from './TeenagerModePage.module.css'

const LENGTH = 4

const texts = {
  setPassword: { title: '设置独立密码', subtitle: '开启青少年模式需要独立密码', button: '下一步' },
  confirmPassword: { title: '确认密码', subtitle: '请再次输入你刚才的密码', button: '确定' },
  enterPassword: { title: '请输入密码', subtitle: '输入密码确认关闭青少年模式', button: '确认关闭' },
}

interface Props {
  step: Exclude<TeenagerPage, 'teenagerPage'>
  onBack: () => void
  onUnlocked: () => void
}

/** The field for the parents' password, which is entered twice to lock the app and once to unlock it. */
export function TeenagerPasswordView({ step, onBack, onUnlocked }: Props) {
  const [password, setPassword] = useState('')
  const field = useRef<HTMLInputElement>(null)
  useEffect(() => field.current?.focus({ preventScroll: true }), [])

  const [refused, setRefused] = useState('')
  const refuse = (reason: string) => {
    showToast(reason)
    setRefused(password)
    field.current?.focus()
  }
  const [submit, busy] = useGuarded(async () => {
    if (password.length < LENGTH) return showToast('请输入4位密码')
    const mode = teenagerMode()
    if (step === 'setPassword') mode.acceptFirstPassword(password)
    else if (step === 'confirmPassword') {
      if (await mode.confirmNewPassword(password)) showToast('青少年模式开启成功')
      else refuse('输入密码不一致')
    } else if (await mode.verifyAndClose(password)) onUnlocked()
    else refuse('密码错误')
  })

  const { title, subtitle, button } = texts[step]
  return (
    <main className={css.page}>
      <PageTopBackground className={css.picture} />
      <div className={css.bar}>
        <button type="button" className={css.back} aria-label="返回" onClick={onBack}>
          <Icon name="back" size={20} />
        </button>
      </div>
      <div className={css.form}>
        <h1>{title}</h1>
        <p>{subtitle}</p>
        <SmsCodeBoxes
          ref={field}
          value={password}
          refused={refused}
          onChange={setPassword}
          onEnter={() => void submit()}
          secret
        />
        <Button wide height={49} busy={busy} onClick={() => void submit()}>
          {button}
        </Button>
      </div>
    </main>
  )
}
