import { type UIEvent, useEffect, useRef, useState } from 'react'
import { isMaleGender } from '~/core/gender'
import { moments } from '~/core/moments'
import { noticeEvents } from '~/im/events/noticeEvents'
import { ChatUser, getMyUser } from '~/im/models/ChatUser'
import type { IntimateBean } from '~/im/models/IntimateBean'
import { userCache } from '~/im/UserCacheManager'
import { openH5GamePanel } from '~/media/public'
import { TabBar } from '~/ui/controls/TabBar'
import { TabPager } from '~/ui/controls/TabPager'
import { openSheet } from '~/ui/dialogs/openDialog'
import { showToast } from '~/ui/feedback/toast'
import { Asset } from '~/ui/pictures/Asset'
import { useMoments } from '~/ui/useMoments'
import { useActive } from '~/ui/useShown'
import { useWatch } from '~/ui/useWatch'
import { CpAnniversaryTab } from './CpAnniversaryTab'
import { CpMomentsTab } from './CpMomentsTab'
import { CpPartnerAvatar } from './CpPartnerAvatar'
import { CpSpaceNotifier } from './CpSpaceNotifier'
import { CpTaskTab } from './CpTaskTab'
import { openIntimacyCalendar } from './IntimacyCalendarSheet'
import css from './IntimacyDetailSheet.module.css'
import { CpInfoBean } from './spaceModels'

const tabNames = ['Task', 'Moment', 'Anniversary']
/** How far a list is scrolled, in px, before the header folds away. */
const FOLD_AT = 24

/**
 * Opens the space that the user shares with a close friend, until one of the two ends the friendship: then there is no
 * space any more. `tab` is one of `tabNames`, else the tasks open.
 */
export async function openFriendSpaceSheet(friendId: number, tab: string, level: number): Promise<void> {
  const space = new AbortController()
  const { signal } = space
  const leaveEnded = ({ userIds, intimateLevel }: IntimateBean) => {
    if (intimateLevel > 0 || !userIds.includes(friendId)) return
    showToast('密友关系已解除')
    space.abort()
  }
  noticeEvents.listen({ IntimateChange: leaveEnded }, { signal })
  await openSheet<void>(
    (close, closed) => <IntimacyDetailSheet {...{ friendId, tab, level, closed }} close={() => close()} />,
    { label: '好友空间', signal },
  )
  space.abort()
}

interface Props {
  friendId: number
  tab: string
  level: number
  closed: AbortSignal
  close: () => void
}

function IntimacyDetailSheet({ friendId, tab, level, closed, close }: Props) {
  const [space] = useState(() => new CpSpaceNotifier(friendId, closed))
  const [selected, select] = useState(Math.max(0, tabNames.indexOf(tab)))
  const { data } = useWatch(space.info)
  const active = useActive()
  useEffect(() => {
    if (!active) return
    void space.info.refresh()
    // A call or a gift on another page has brought the two closer.
    if (space.moments.state.data) void space.moments.renew()
  }, [space, active])
  useMoments([moments.userBack], () => space.info.load())
  const info = data ?? CpInfoBean.missing
  const pair = pairOf(info, friendId)

  const { header, hidden, scrolled, unfold } = useFoldingHeader()
  const open = (tab: number) => {
    select(tab)
    unfold()
  }
  return (
    <div className={css.sheet}>
      <header ref={header} className={css.header} style={{ marginTop: -hidden }} inert={hidden > 0}>
        <Asset name="assets/images/bg_lover_space.png" className={css.ground} />
        <div className={css.top}>
          <button
            type="button"
            className={css.sign}
            aria-label="规则"
            disabled={info.ruleUrl === ''}
            onClick={() => void openH5GamePanel(info.ruleUrl)}
          >
            <Asset name="assets/images/icon_help_white_01.png" width={24} height={24} />
          </button>
          <p className={css.days}>
            <Asset name="assets/images/icon_cp_day_formar_see.png" width={24} height={24} label="相识" />
            <b>{info.meetDays}</b>
            <Asset name="assets/images/icon_cp_day.png" width={24} height={24} label="天" />
          </p>
          <button type="button" className={css.sign} aria-label="关闭" onClick={close}>
            <Asset name="assets/images/icon_close_white_01.png" width={24} height={24} />
          </button>
        </div>
        <div className={css.pair}>
          <Asset name="assets/images/bg_lover_header.png" className={css.pairGround} />
          <Partner user={pair.male} />
          <span className={css.level}>lv{info.friendInfo.intimateLevel || level}</span>
          <Partner user={pair.other} />
        </div>
        <span className={css.bar}>
          <span style={{ width: `${progressOf(info)}%` }} />
        </span>
        <p className={css.value}>{data && valueText(info)}</p>
        {info.status === 'Open' && (
          <button
            type="button"
            className={css.clock}
            aria-label="打卡日历"
            onClick={() => void openIntimacyCalendar(friendId, closed)}
          >
            <Asset name="assets/images/icon_lover_space_sign.png" height={44} />
          </button>
        )}
      </header>
      <TabBar className={css.tabs} tabs={['任务', '动态', '纪念日']} selected={selected} onSelect={open} />
      <div className={css.pages} onScrollCapture={scrolled}>
        <TabPager
          selected={selected}
          onSelect={open}
          pages={[
            () => <CpTaskTab space={space} />,
            () => <CpMomentsTab space={space} />,
            () => <CpAnniversaryTab space={space} {...pair} />,
          ]}
        />
      </div>
    </div>
  )
}

/** A header that folds away while the user reads on in a long list; `hidden` is the folded height in px. */
function useFoldingHeader() {
  const header = useRef<HTMLElement>(null)
  const [hidden, hide] = useState(0)
  const scrolled = ({ target }: UIEvent) => {
    const { scrollTop, scrollHeight, clientHeight } = target as Element
    const height = header.current?.offsetHeight ?? 0
    const below = scrollHeight - clientHeight
    // The row of tabs scrolls only sideways, and folds nothing.
    if (below <= 0) return
    if (scrollTop <= FOLD_AT) hide(0)
    else if (below > height + FOLD_AT) hide(height)
  }
  return { header, hidden, scrolled, unfold: () => hide(0) }
}

const Partner = ({ user }: { user: ChatUser }) => (
  <span className={css.partner}>
    <CpPartnerAvatar user={user} size={60} />
    <span className={css.name}>{user.nickname}</span>
  </span>
)

/**
 * Puts the man of the pair on the left, whichever of the two the user is. Until the service describes them, they are as
 * this device knows them.
 */
function pairOf(info: CpInfoBean, friendId: number): { male: ChatUser; other: ChatUser } {
  const known = userCache().lookup(String(friendId)) ?? ChatUser.missing
  const myInfo = info.myInfo.userId ? info.myInfo : getMyUser()
  const friendInfo = info.friendInfo.userId ? info.friendInfo : known
  return isMaleGender(myInfo.sex) ? { male: myInfo, other: friendInfo } : { male: friendInfo, other: myInfo }
}

/** Progress to the next level in percent; 100 at the highest level. */
export function progressOf({ intimateNum, nextIntimateNum }: CpInfoBean): number {
  if (nextIntimateNum < 1) return intimateNum > 0 ? 100 : 0
  return Math.min(100, Math.max(0, Math.trunc((intimateNum * 100) / nextIntimateNum)))
}

export function valueText({ intimateNum, nextIntimateNum }: CpInfoBean): string {
  const left = nextIntimateNum - intimateNum
  return left > 0 ? `当前亲密度${intimateNum}（还需${left}可升级）` : `当前亲密度${intimateNum}`
}
