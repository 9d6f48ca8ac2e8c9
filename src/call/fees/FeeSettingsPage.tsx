import { useEffect, useState } from 'react'
import { moments } from '~/core/moments'
import { usePage } from '~/navigation/usePage'
import { SettingPage } from '~/ui/controls/SettingPage'
import { SettingCard } from '~/ui/controls/SettingRow'
import { StatusView } from '~/ui/feedback/StatusView'
import { useMoments } from '~/ui/useMoments'
import { useActive } from '~/ui/useShown'
import { useWatch } from '~/ui/useWatch'
import type { FeeSettings } from './FeeSettings'
import { FeeSettingsNotifier } from './FeeSettingsNotifier'
import { AnswerRow, PriceRow } from './rows'

/**
 * The page on which the user sets what others pay for messages and calls, and whether they may call. Each change is
 * saved at once.
 */
export default function FeeSettingsPage() {
  const { signal } = usePage()
  const [notifier] = useState(() => new FeeSettingsNotifier(signal))
  const active = useActive()
  // Whoever comes back from the web page of the prices may have unlocked more.
  useEffect(() => {
    if (active) void notifier.refresh()
  }, [notifier, active])
  useMoments([moments.userBack], () => notifier.load())
  const { phase, data, error } = useWatch(notifier)
  return (
    <SettingPage title="收费设置">
      {data && <Cards notifier={notifier} settings={data} />}
      {phase === 'error' && <StatusView kind="error" error={error} onButton={() => notifier.refresh()} />}
      {phase === 'loading' && <StatusView kind="loading" message="加载中.." />}
    </SettingPage>
  )
}

function Cards(props: { notifier: FeeSettingsNotifier; settings: FeeSettings }) {
  return (
    <>
      {props.settings.msgFeeDetailList.length > 0 && (
        <SettingCard>
          <PriceRow {...props} title="消息价格" of="msg" />
        </SettingCard>
      )}
      <SettingCard>
        <AnswerRow {...props} title="语音接听" name="voiceAnswer" />
        <PriceRow {...props} title="语音价格设置" of="voice" />
      </SettingCard>
      <SettingCard>
        <AnswerRow {...props} title="视频接听" name="videoAnswer" />
        <PriceRow {...props} title="视频价格设置" of="video" />
      </SettingCard>
    </>
  )
}
