import { useEffect } from 'react'
import { perEdition } from '~/core/editions'
import { moments } from '~/core/moments'
import { handleTouchAction } from '~/navigation/handleTouchAction'
import { CloseBelow } from '~/ui/dialogs/CloseBelow'
import { openDialog } from '~/ui/dialogs/openDialog'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { LoadingSpinner } from '~/ui/motion/LoadingSpinner'
import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { useMoments } from '~/ui/useMoments'
import { useActive } from '~/ui/useShown'
import { useWatch } from '~/ui/useWatch'
import { DailySignIn, type SignInReward } from './DailySignIn'
import { mayRemind } from './mayRemind'
import { SignInDays } from './SignInDays'
import css from './SignInDialog.module.css'
import { findTodaySignItem, type SignInInfo, signInStreak } from './SignInInfo'

const nolo = 'packages/brand_nolo/assets/images/nolo_sign'
const looks = perEdition({
  common: {
    ground: ['assets/images/mine/quilo_sign_dialog_top.png', 'assets/images/mine/quilo_sign_dialog_bg.webp'],
    close: 'assets/images/mine/quilo_sign_close.png',
    bell: (on: boolean) => `assets/images/mine/quilo_sign_in_${on ? 'on' : 'off'}.png`,
    take: '签到领奖',
    Head: TodaysReward,
  },
  nolo: {
    ground: [`${nolo}/bg_dialog_sign_in.webp`],
    close: `${nolo}/icon_sign_close.png`,
    bell: (on: boolean) => `${nolo}/icon_sign_in_${on ? 'on' : 'off'}.png`,
    take: '领取奖励',
    Head: DaysInARow,
  },
})

/** Lets the user sign in for today, then shows the reward. Resolves when both dialogs have closed. */
export async function openSignInDialog(): Promise<void> {
  const open = new AbortController()
  const signIn = new DailySignIn(open.signal)
  const reward = await openDialog<SignInReward>((close) => <SignInDialog signIn={signIn} close={close} />, {
    label: '每日签到',
    dismissible: 'back key',
  })
  open.abort()
  if (reward) await showReward(reward)
}

async function showReward({ item, info }: SignInReward): Promise<void> {
  if (!item) return
  const { taskInfo, touchType, touchValue } = info
  const goes = await showConfirmDialog(
    <span className={css.reward}>
      {item.pic && <NetworkImageView url={item.pic} width={80} height={80} eager />}
      {item.awardName}x{item.count}
    </span>,
    {
      title: '恭喜获得',
      confirmText: taskInfo || '我知道了',
      cancelText: '下次再说',
      showCancel: taskInfo !== '',
    },
  )
  if (goes && touchType) handleTouchAction(touchType, touchValue)
}

interface Props {
  signIn: DailySignIn
  close: (reward?: SignInReward) => void
}

function SignInDialog({ signIn, close }: Props) {
  const { phase, info, isSigning, isChangingReminder } = useWatch(signIn)
  const { ground, close: closePicture, bell, take, Head } = looks()
  const active = useActive()
  // On a page that lay over the dialog the user may have signed in, too.
  useEffect(() => {
    if (active) void signIn.refresh()
  }, [signIn, active])
  // Another day may have begun.
  useMoments([moments.networkBack, moments.userBack], () => signIn.refresh())

  const isDone = info?.nowDaySigned === true
  const act = async () => {
    if (!isDone) {
      const reward = await signIn.signIn()
      if (reward) close(reward)
      return
    }
    close()
    if (info.touchType) handleTouchAction(info.touchType, info.touchValue)
  }

  return (
    <div className={css.frame}>
      <div className={css.card}>
        {ground.map((name) => (
          <Asset key={name} name={name} width={309} className={css.ground} />
        ))}
        <div className={css.body}>
          <Head info={info} />
          {phase === 'error' && !info ? (
            <div className={css.wait}>
              加载失败，请重试
              <button type="button" className={css.again} onClick={() => void signIn.load()}>
                重新加载
              </button>
            </div>
          ) : info ? (
            <SignInDays info={info} />
          ) : (
            <div className={css.wait} role="status" aria-label="加载中">
              <LoadingSpinner kind="page" />
            </div>
          )}
          <button
            type="button"
            className={css.reminder}
            role="switch"
            aria-checked={info?.signRemind ?? false}
            disabled={!info || isChangingReminder}
            onClick={() => void signIn.toggleReminder(mayRemind)}
          >
            <Asset
              name={bell(info?.signRemind ?? false)}
              width={18}
              height={18}
              fallback={<Icon name="bell" size={18} />}
            />
            {isChangingReminder ? '设置中...' : '签到提醒'}
          </button>
          <button
            type="button"
            className={css.take}
            disabled={!info || isSigning || (isDone && info.taskInfo === '')}
            onClick={() => void act()}
          >
            {isSigning ? '签到中...' : isDone ? info.taskInfo || '明天再来吧' : take}
          </button>
        </div>
      </div>
      <CloseBelow onClose={() => close()} picture={closePicture} />
    </div>
  )
}

function TodaysReward({ info }: { info: SignInInfo | null }) {
  const today = info && findTodaySignItem(info)
  return (
    <p className={css.head}>
      今日签到领 <b>{today?.count}</b> {today?.awardName || '金币'}
    </p>
  )
}

function DaysInARow({ info }: { info: SignInInfo | null }) {
  return (
    <p className={css.head}>
      已连续签到 <b className={css.days}>{info ? signInStreak(info) : 0}</b> 天
    </p>
  )
}
