import { perEdition } from '~/core/editions'
import { isFemaleGender } from '~/core/gender'
import { openWebView } from '~/media/public'
import { push } from '~/navigation/navigation'
import { openLevelCenter } from '~/profile/public'
import { openReportRecord } from '~/settings/public'
import { openSignIn } from './openSignIn'
import type { UserDetailInfo } from './UserDetailInfo'

export interface MineServiceRow {
  /** Names the row's picture, `icon_mine_<icon>.png`. */
  readonly icon: string
  readonly title: string
  readonly redDot?: boolean
  readonly hasNews?: boolean
  readonly open: () => unknown
}

type Row = MineServiceRow | false | null

const helpDesk = ({ customerUrl }: UserDetailInfo): Row => ({
  icon: 'service',
  title: '客服中心',
  open: () => openWebView(customerUrl, { title: '客服中心' }),
})

/** The rows that lead to help: the user's own contact at the service, and the help desk for everybody. */
const helpRows = perEdition<(info: UserDetailInfo) => Row[]>({
  common: (info) => {
    const { operationCustomInfo: operator } = info
    return [
      operator && {
        icon: 'service',
        title: operator.userType === 'Manager' ? '推荐人消息' : '专属客服',
        hasNews: operator.msgCnt > 0,
        open: () => openWebView(operator.operationCustomUrl, { title: '专属客服' }),
      },
      helpDesk(info),
    ]
  },
  nolo: (info) => {
    const { userType = '', msgCnt = 0, operationCustomUrl = '' } = info.operationCustomInfo ?? {}
    const own = { hasNews: msgCnt > 0 }
    if (userType === 'Guild') {
      const open = () => openWebView(operationCustomUrl, { title: '客服' })
      return [{ ...own, icon: 'service', title: '客服中心', open }]
    }
    const open = () => openWebView(operationCustomUrl, { title: '推荐人消息' })
    return [
      userType === 'Manager' && { ...own, icon: 'operation_custom', title: '推荐人消息', open },
      helpDesk(info),
    ]
  },
})

/** Whether the list has a row for the sign-in, which has a card of its own in `nolo`. */
const hasSignInRow = perEdition({ common: true, nolo: false })

/** Gives the rows for the services that concern this user. */
export function mineServiceRows(info: UserDetailInfo): MineServiceRow[] {
  const { signInInfo, userBasic, userScoreUrl } = info
  const rows: Row[] = [
    hasSignInRow() &&
      signInInfo && {
        icon: 'sign_in',
        title: '签到奖励',
        redDot: !signInInfo.nowDaySigned,
        open: openSignIn,
      },
    isFemaleGender(userBasic?.sex) && {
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
    ...helpRows()(info),
    { icon: 'setting', title: '设置', open: () => push('/settings') },
  ]
  return rows.filter((row) => row !== false && row !== null)
}
