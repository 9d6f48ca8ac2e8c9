import { useEffect, useState } from 'react'
import { showBeautyPanel } from '~/call/beauty/showBeautyPanel'
import { agoraService } from '~/call/rtc/AgoraService'
import { callProvider } from '~/call/state/CallProvider'
import { GiftBannerLanes } from '~/gift/GiftBannerLanes'
import { showGiftPanel } from '~/gift/public'
import { useBack, usePage } from '~/navigation/usePage'
import { isOhos } from '~/platform/current'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import { useWatch } from '~/ui/useWatch'
import { CallEntries } from './CallEntries'
import { CallMessages } from './CallMessages'
import { CallNotices, CoinsRunOut, RealNamePill } from './CallNotices'
import { CallPicture, PeerBackground } from './CallPicture'
import { ControlBar } from './ControlBar'
import { formatCallTimer } from './formatCallTimer'
import { GiftEffects } from './GiftEffects'
import { PeerCard } from './PeerCard'
import css from './PhoneCallPage.module.css'
import { showMoreSheet } from './showMoreSheet'
import { useCallStart } from './useCallStart'
import { usePeer } from './usePeer'

const TIP_MS = 5000

/** The page of a call, from its first ring on. The call goes on without the page. */
export default function PhoneCallPage() {
  const { phase, isVideo, elapsedSeconds } = useWatch(callProvider)
  const isReal = useWatch(agoraService, (rtc) => rtc.localRealUser)
  const page = usePage()
  const { userId } = usePeer()
  const [isBare, setBare] = useState(false)
  const [main, setMain] = useState<'remote' | 'local'>('remote')
  const [isGiving, setGiving] = useState(false)
  const [answer, isAnswering] = useCallStart()
  // The back key doesn't leave the page of a running call; its buttons do.
  useBack(() => phase !== 'ended')

  const isConnected = phase === 'accepted'
  const isLive = isVideo && isConnected
  /** Whether the large picture is the user's own, which it is until the other side answers. */
  const showsMe = isVideo && isReal && phase === 'calling'
  const hidesControls = isLive && isBare

  const close = async () => {
    const kind = isVideo ? '视频通话' : '语音通话'
    const isSure =
      !isConnected ||
      (await showConfirmDialog(`点击【确定】结束${kind}`, {
        title: `是否结束${kind}`,
        verticalButtons: false,
        signal: page.signal,
      }))
    if (isSure) await callProvider().hangUp()
  }
  const openMore = async () => {
    const action = await showMoreSheet(page.signal)
    if (action === 'switchCamera') await agoraService.switchCamera()
    else if (action === 'beauty') await showBeautyPanel(page.signal)
  }
  const give = async () => {
    setGiving(true)
    await showGiftPanel(String(userId)).finally(() => setGiving(false))
  }

  return (
    <div className={css.page}>
      {isLive || showsMe ? <CallPicture side={isLive ? main : 'local'} /> : <PeerBackground />}
      {showsMe && <span className={css.dimmed} />}
      {isLive && (
        <button
          type="button"
          className={css.toggle}
          aria-label={isBare ? '显示按钮' : '隐藏按钮'}
          onClick={() => setBare(!isBare)}
        />
      )}
      <div className={css.controls} data-hidden={hidesControls} inert={hidesControls}>
        {!isLive && <PeerCard />}
        <ControlBar
          onClose={() => void close()}
          onMinimise={() => page.pop()}
          onMore={() => void openMore()}
        />
        {isLive && (
          <div className={css.small}>
            <CallPicture side={main === 'remote' ? 'local' : 'remote'} />
            <button
              type="button"
              className={css.swap}
              aria-label="交换画面"
              onClick={() => setMain(main === 'remote' ? 'local' : 'remote')}
            />
          </div>
        )}
        {isLive && !isReal && <RealNamePill />}
        {isConnected && (
          <>
            <CallMessages />
            <CallEntries onGift={() => void give()} />
            <CallNotices />
            <CoinsRunOut />
            <p className={css.timer}>通话时长 {formatCallTimer(elapsedSeconds)}</p>
          </>
        )}
        {phase === 'waiting' && !isAnswering && (
          <button type="button" className={css.accept} onClick={() => void answer()}>
            <Icon name={isVideo ? 'video' : 'phone'} size={28} />
            接听
          </button>
        )}
      </div>
      {isVideo && !isOhos() && (phase === 'calling' || phase === 'waiting') && <MoreTip />}
      {isConnected && <GiftBannerLanes raised={isGiving} />}
      <GiftEffects />
    </div>
  )
}

/**
 * A tip that is shown for some seconds while a video call rings: the button with the dots leads to the beauty settings.
 */
function MoreTip() {
  const [isShown, setShown] = useState(true)
  useEffect(() => {
    const timer = setTimeout(() => setShown(false), TIP_MS)
    return () => clearTimeout(timer)
  }, [])
  return isShown ? (
    <Asset name="assets/images/call/icon_call_more_tips.png" width={180} className={css.tip} />
  ) : null
}
