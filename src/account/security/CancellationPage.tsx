import { useEffect, useState } from 'react'
import { currentEdition } from '~/core/editions'
import { usePage } from '~/navigation/usePage'
import { ApiError } from '~/net/ApiError'
import { TransportError } from '~/net/TransportError'
import { Button } from '~/ui/controls/Button'
import { NavBar } from '~/ui/controls/NavBar'
import { TextField } from '~/ui/controls/TextField'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { errorToMessage } from '~/ui/feedback/errors'
import { useGuarded } from '~/ui/useGuarded'
import { countDown } from '../login/countDown'
import { closeAccount } from '../session/logout'
import css from './CancellationPage.module.css'
import { securityApi } from './securityApi'

const reasons = {
  notChat: '找不到聊得来的',
  newAccount: '想换个新的账号玩',
  notLike: '没有喜欢的功能',
  giveUp: '不想玩了',
  other: '其他原因',
}
type Reason = keyof typeof reasons

/** The seconds in which the user has to read before they can go on. */
const WAIT_S = 10

const consequencesFor = (app: string): readonly string[] => [
  `1.无法登录，包括授权登录${app}H5或${app}官方网站；`,
  '2.所有信息将被永久删除，你的好友无法再与你取得联系；',
  '3.所有零钱、道具、等级、座驾、勋章等个人数据将全部清空；',
  `4.会员等未到期功能将会被自动停止，${app}不再负责；`,
  '5.账户获得的零钱、金币等奖励将视作自动放弃；',
  `6.绑定手机/微信/支付宝等将会解绑，解绑后可再次注册新的${app}账号；`,
  '7、请确保所有交易已完结且无纠纷，账户注销后，历史交易可能产生的资金退回权益将视作自动放弃；',
  '8、其他不限于以上所列举的，账号的资产和权益将视为自动放弃；',
  '请谨慎使用账号注销功能，账号一旦注销将无法找回，因该账号注销带来的问题，平台不承担任何责任。',
]

/** Closes the user's account: the first step asks why, the second tells what will be lost. */
export default function CancellationPage() {
  const [reason, setReason] = useState<Reason>('notChat')
  const [ownWords, setOwnWords] = useState('')
  const [isReading, setReading] = useState(false)
  return (
    <main className={css.page}>
      <NavBar title="账号注销" />
      {isReading ? (
        <Consequences reason={(reason === 'other' && ownWords) || reason} />
      ) : (
        <>
          <div className={css.content}>
            <h2>注销原因</h2>
            <div role="radiogroup" aria-label="注销原因">
              {(Object.keys(reasons) as Reason[]).map((name) => (
                <label key={name} className={css.reason}>
                  <input
                    type="radio"
                    name="reason"
                    checked={name === reason}
                    onChange={() => setReason(name)}
                  />
                  {reasons[name]}
                </label>
              ))}
            </div>
            {reason === 'other' && (
              <TextField value={ownWords} onChange={setOwnWords} hint="请输入具体原因" maxLength={10} />
            )}
          </div>
          <Button wide onClick={() => setReading(true)}>
            下一步
          </Button>
        </>
      )}
    </main>
  )
}

function Consequences({ reason }: { reason: string }) {
  const { signal } = usePage()
  const [secondsLeft, setSecondsLeft] = useState(WAIT_S)
  useEffect(() => countDown(WAIT_S, signal, setSecondsLeft), [signal])

  const [applyCancellation, busy] = useGuarded(async () => {
    try {
      await securityApi.requestCheckDestroy()
    } catch (error) {
      if (!(error instanceof ApiError)) throw error
      // The buttons are the wrong way round on purpose: whoever taps without reading keeps the account.
      const answer = await showConfirmDialog(errorToMessage(error), {
        title: '温馨提示',
        confirmText: '取消',
        cancelText: '注销',
        signal,
      })
      if (answer !== false) return
    }
    if (signal.aborted) return
    await closeAccount(async () => {
      try {
        await securityApi.requestDestroyAccount({ reason })
      } catch (error) {
        // The answer may be lost though the account is closed. Then any other answer ends the session here.
        if (error instanceof TransportError) await securityApi.requestCheckDestroy().catch(() => {})
        throw error
      }
    }, '账号注销成功')
  })

  return (
    <>
      <div className={css.content}>
        <h2>注销后，你的账号将：</h2>
        {consequencesFor(currentEdition().name).map((line) => (
          <p key={line}>{line}</p>
        ))}
      </div>
      <Button
        wide
        kind={secondsLeft > 0 ? 'soft' : 'filled'}
        className={secondsLeft > 0 ? css.waiting : undefined}
        disabled={secondsLeft > 0}
        busy={busy}
        onClick={() => void applyCancellation()}
      >
        {secondsLeft > 0 ? `申请注销(${secondsLeft}s)` : '申请注销'}
      </Button>
    </>
  )
}
