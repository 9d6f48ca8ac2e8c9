import { useEffect } from 'react'
import { shell } from '~/core/shell'
import { push } from '~/navigation/navigation'
import { popupQueue } from '~/navigation/PopupQueue'
import { usePage } from '~/navigation/usePage'
import { usePageLoad } from '~/navigation/usePageLoad'
import { isOhos } from '~/platform/current'
import { SettingPage } from '~/ui/controls/SettingPage'
import { SettingCard, SettingRow } from '~/ui/controls/SettingRow'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { LoadingLayer } from '~/ui/feedback/LoadingLayer'
import { layers } from '~/ui/layers'
import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import { useGuarded } from '~/ui/useGuarded'
import { useWatch } from '~/ui/useWatch'
import { weChatAuth } from '../otherApps/weChatAuth'
import { openBindPhone, openRealNameAuth } from '../public'
import { AccountSecurityNotifier, type PayApp } from './AccountSecurityNotifier'
import css from './AccountSecurityPage.module.css'
import type { UserSecurityInfo } from './securityApi'

/** How safe the account is, and what is bound to it. */
export default function AccountSecurityPage() {
  const { signal } = usePage()
  const [{ data }, account] = usePageLoad((page) => new AccountSecurityNotifier(page))
  const isAway = useWatch(weChatAuth) === 'bind'
  useEffect(() => popupQueue().verified.subscribe(() => void account.load()), [account])

  /**
   * Loads what is bound if that is missing, since it decides what a tap does. True for the first tap alone of those that
   * wait for it, and only while the user stays on the page; false if it stays unknown.
   */
  const [isKnown] = useGuarded(async () => {
    const { here } = layers
    await account.loadIfNeeded()
    return !here.aborted && account.state.phase === 'data'
  })
  const bindOrUnbind = async (app: PayApp) => {
    if (!(await isKnown())) return
    const wasBound = isBound(app, account.state.data)
    const { message, confirmText } = questionAbout(app, account.state.data)
    if (!(await showConfirmDialog(message, { title: '提示', confirmText, signal }))) return
    // The binding may have changed meanwhile: a user who has agreed to bind must not be unbound.
    if (isBound(app, account.state.data) !== wasBound) return
    await (wasBound ? account.unbind(app) : account.bind(app)).catch(shell.actionFailed)
  }
  const verify = async () => {
    if (!(await isKnown()) || account.state.data?.hasRealName) return
    await openRealNameAuth()
  }
  const changePhone = async () => {
    if (!(await isKnown())) return
    await openBindPhone(account.state.data?.mobile)
    await account.load()
  }

  const mobile = data?.mobile.trim()
  return (
    <SettingPage title="账号与安全">
      <SafetyCard safe={data?.security} />
      <div>
        <SettingCard>
          <SettingRow
            title="实名认证"
            trailing={data && <State good={data.hasRealName} yes="已认证" no="未认证" />}
            onClick={() => void verify()}
          />
          <SettingRow
            title="手机绑定"
            trailing={data && (mobile || <State no="未绑定" />)}
            onClick={() => void changePhone()}
          />
          <SettingRow
            title="微信"
            trailing={data && <State good={data.bindWeChat} yes="已绑定" no="未绑定" />}
            onClick={() => void bindOrUnbind('weChat')}
          />
          {!isOhos() && (
            <SettingRow
              title="支付宝"
              trailing={data && <State good={data.bindAliPay} yes="已绑定" no="未绑定" />}
              onClick={() => void bindOrUnbind('alipay')}
            />
          )}
        </SettingCard>
        <p className={css.note}>
          {isOhos() ? '微信' : '微信/支付宝'}用于提现，务必绑定本人实名认证的账号，否则将无法提现。
        </p>
      </div>
      <SettingCard>
        <SettingRow title="账号注销" onClick={() => void push('/cancellation-reason')} />
      </SettingCard>
      {isAway && <LoadingLayer />}
    </SettingPage>
  )
}

/** How safe the account is; `safe` is undefined until that is known. */
function SafetyCard({ safe }: { safe: boolean | undefined }) {
  return (
    <div className={css.safety}>
      <Asset
        key={String(safe)}
        name={`assets/images/mine/${safe ? 'mine_setting_safe' : 'mine_setting_safe_no'}.png`}
        width={60}
        height={70}
        fallback={
          <span className={css.missing}>
            <Icon name={safe ? 'check' : 'warning'} />
          </span>
        }
      />
      <div>
        <p>安全等级：{safe === undefined ? '' : safe ? '高' : '低'}</p>
        <small>通过以下设置可提高安全等级</small>
      </div>
    </div>
  )
}

function State({ good = false, yes, no }: { good?: boolean; yes?: string; no: string }) {
  return <span className={good ? css.good : css.bad}>{good ? yes : no}</span>
}

const isBound = (app: PayApp, data: UserSecurityInfo | null): boolean =>
  (app === 'weChat' ? data?.bindWeChat : data?.bindAliPay) ?? false

function questionAbout(app: PayApp, data: UserSecurityInfo | null) {
  const bound = isBound(app, data)
  if (app === 'weChat')
    return bound
      ? { message: data?.untieWeChatText || '确定要解绑微信号吗？', confirmText: '解绑微信号' }
      : {
          message: '微信号可用于账号登录和零钱提现，请务必绑定本人实名的微信号，否则将无法提现',
          confirmText: '绑定微信号',
        }
  return bound
    ? { message: data?.untieAliPayText || '确定要解绑支付宝吗？', confirmText: '解绑支付宝' }
    : {
        message: '支付宝可用于零钱提现，请务必绑定本人实名的支付宝，否则将无法提现',
        confirmText: '绑定支付宝',
      }
}
