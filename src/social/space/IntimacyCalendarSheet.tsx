import { dayInChina } from '~/core/calendar'
import { openDialog } from '~/ui/dialogs/openDialog'
import { StatusView } from '~/ui/feedback/StatusView'
import { Asset } from '~/ui/pictures/Asset'
import { Icon } from '~/ui/pictures/Icon'
import { useTime } from '~/ui/TimeText'
import { useWatch } from '~/ui/useWatch'
import { ClockInfoNotifier } from './ClockInfoNotifier'
import { type ClockDay, monthLabel, stepMonth, weeksOf } from './clockMonth'
import css from './IntimacyCalendarSheet.module.css'
import { IntimacySign } from './IntimacySign'

/**
 * Shows on which days the user and a friend have clocked in. With `onLoaded`, which is for a calendar that opens by
 * itself, the sheet opens only once there is a month to show.
 */
export async function openIntimacyCalendar(
  friendId: number,
  signal: AbortSignal,
  onLoaded?: () => void,
): Promise<void> {
  const clock = new ClockInfoNotifier(friendId, signal)
  const loading = clock.loadClockInfo()
  if (onLoaded) {
    await loading
    if (signal.aborted || !clock.state.clockInfo) return
    onLoaded()
  }
  await openDialog<void>((close) => <IntimacyCalendarSheet clock={clock} close={() => close()} />, {
    label: '打卡日历',
    signal,
  })
}

function IntimacyCalendarSheet({ clock, close }: { clock: ClockInfoNotifier; close: () => void }) {
  const { clockInfo, error } = useWatch(clock)
  const today = useTime((now) => dayInChina(now).getTime())

  const arrow = (side: 'left' | 'right') => {
    const month = clockInfo && stepMonth(clockInfo, side === 'left' ? 1 : -1)
    return (
      <button
        type="button"
        className={css.arrow}
        aria-label={side === 'left' ? '上个月' : '下个月'}
        disabled={!month}
        onClick={() => month && void clock.loadClockInfo(month)}
      >
        <Asset
          name={`assets/images/intimate/icon_calendar_${side}${month ? '' : '_grey'}.png`}
          width={20}
          height={20}
        />
      </button>
    )
  }
  return (
    <div className={css.card}>
      <button type="button" className={css.close} aria-label="关闭" onClick={close}>
        <Asset
          name="assets/images/dynamic_publish/icon_close_grey_01.png"
          width={20}
          fallback={<Icon name="close" size={20} color="var(--color-icon)" />}
        />
      </button>
      <h2 className={css.title}>连续打卡{clockInfo?.clockDays ?? 0}天</h2>
      <p className={css.rule}>
        双方完成打卡获得100
        <IntimacySign />
        亲密度
      </p>
      <div className={css.months}>
        {arrow('left')}
        <span aria-live="polite">{clockInfo && monthLabel(clockInfo.clockMonth)}</span>
        {arrow('right')}
      </div>
      {clockInfo ? (
        <div className={css.weeks}>
          {weeksOf(clockInfo, new Date(today))
            .flat()
            .map((day, place) => (day ? <Day key={place} {...day} /> : <span key={place} />))}
        </div>
      ) : (
        error !== null && <StatusView kind="error" error={error} onButton={() => clock.loadClockInfo()} />
      )}
    </div>
  )
}

const words = { both: '双方已打卡', female: '女方已打卡', male: '男方已打卡', none: '未打卡' }

function Day({ day, isToday, clocked }: ClockDay) {
  return (
    <span className={css.day}>
      {isToday ? '今天' : day}
      <span className={css.mark} data-clocked={clocked} role="img" aria-label={words[clocked]}>
        {clocked === 'both' && (
          <>
            2<IntimacySign size={10} />
          </>
        )}
      </span>
    </span>
  )
}
