import { openWebView } from '~/media/public'
import { push } from '~/navigation/navigation'
import { popupQueue } from '~/navigation/PopupQueue'
import { openLevelCenter } from '~/profile/public'
import { openReportRecord } from '~/settings/public'
import { showSignInPopup } from '~/wallet/public'
import type { UserDetailInfo } from './UserDetailInfo'

export interface MineServiceRow {
  /** The picture is `icon_mine_<icon>.png`. */
  readonly icon: string
  readonly title: string
  readonly redDot?: boolean
  readonly hasNews?: boolean
  readonly open: () => unknown
}

function signIn(): void {
  // The same popup may wait in the queue: it would open again after this one.
  popupQueue().remove('sign_in')
  void showSignInPopup()
}

/** The services on the mine page that concern this user. */
export function mineServiceRows(info: UserDetailInfo): MineServiceRow[] {
  const { signInInfo, userBasic, userScoreUrl, operationCustomInfo: operator, customerUrl } = info
  const rows: (MineServiceRow | false | null)[] = [
    signInInfo && { icon: 'sign_in', title: '签到奖励', redDot: !signInInfo.nowDaySigned, open: signIn },
    userBasic?.sex === 'Female' && {
      icon: 'report',
      title: '举报中心',
      redDot: info.newReport,
      open: openReportRecord,
    },
    { icon: 'user_level', title: '等级中心', open: openLevelCenter },
    userScoreUrl !== '' && {
      icon: 'user_score',
      title: '社交礼仪分',
      open: () => openWebView(userScoreUrl, { title: '社交礼仪分' }),
    },
    operator && {
      icon: 'service',
      title: operator.userType === 'Manager' ? '推荐人消息' : '专属客服',
      hasNews: operator.msgCnt > 0,
      open: () => openWebView(operator.operationCustomUrl, { title: '专属客服' }),
    },
    { icon: 'service', title: '客服中心', open: () => openWebView(customerUrl, { title: '客服中心' }) },
    {
      icon: 'setting',
      title: '设置',
      open: () => push('/settings'),
    },
  ]
  return rows.filter((row) => row !== false && row !== null)
}
