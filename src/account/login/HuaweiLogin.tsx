import type { ReactNode } from 'react'
import { Button } from '~/ui/controls/Button'
import { BasicIcon } from '~/ui/pictures/BasicIcon'
import { useWatch } from '~/ui/useWatch'
import css from './HuaweiLogin.module.css'
import { type LoginLandingNotifier, offersHuawei } from './LoginLandingNotifier'

interface Props {
  login: LoginLandingNotifier
  /** The other ways to log in. */
  children: ReactNode
}

/** Login with the phone's Huawei account, if a number is bound to it. The user can also see the other ways. */
export function HuaweiLogin({ login, children }: Props) {
  const state = useWatch(login)
  if (state.huaweiPhone === '') return children
  if (!offersHuawei(state)) {
    return (
      <>
        {children}
        <SwitchLink login={login}>华为账号一键登录</SwitchLink>
      </>
    )
  }
  return (
    <>
      <p className={css.phone}>
        {state.huaweiPhone}
        <small>华为账号绑定号码</small>
      </p>
      <Button kind="outlined" wide className={css.button} onClick={() => login.logInByHuawei()}>
        华为账号一键登录
      </Button>
      <SwitchLink login={login}>其他登录方式</SwitchLink>
    </>
  )
}

function SwitchLink({ login, children }: { login: LoginLandingNotifier; children: string }) {
  return (
    <button type="button" className={css.switch} onClick={() => login.switchWays()}>
      {children}
      <BasicIcon name="forward" size={14} />
    </button>
  )
}
