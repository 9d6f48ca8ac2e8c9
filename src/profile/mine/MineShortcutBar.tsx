import type { ReactNode } from 'react'
import { openMyDynamic } from '~/feed/public'
import type { VisitInfo } from '~/im/models/ChatHomeInfo'
import { openWebView } from '~/media/public'
import { usePage } from '~/navigation/usePage'
import { checkVisitorPermission } from '~/social/visitors/checkVisitorPermission'
import { NewsDot } from '~/ui/controls/Badge'
import { Asset, assetUrl } from '~/ui/pictures/Asset'
import { AvatarView } from '~/ui/pictures/AvatarView'
import { useGuarded } from '~/ui/useGuarded'
import { openRecharge } from '~/wallet/public'
import css from './MineShortcutBar.module.css'
import { mineLook } from './mineLook'
import type { UserDetailInfo } from './UserDetailInfo'

interface Props {
  info: UserDetailInfo
  /** A badge above the shortcut "充值". */
  rechargeMark?: ReactNode
}

export function MineShortcutBar({ info: { visitInfo, withdrawUrl }, rechargeMark }: Props) {
  const { signal } = usePage()
  const [showVisitors, isAsking] = useGuarded(() => checkVisitorPermission(signal, 'MyVisitor'))
  const { picture, incomeTitle } = mineLook()
  const sign = (name: string) => <Asset name={picture(`icon_mine_${name}.png`)} width={48} height={48} />
  const shortcuts: { title: string; picture: ReactNode; open: () => unknown; busy?: boolean }[] = [
    { title: '谁看过我', picture: <VisitorPicture visit={visitInfo} />, open: showVisitors, busy: isAsking },
    { title: '我的动态', picture: sign('my_dynamic'), open: () => openMyDynamic() },
    {
      title: '收益',
      picture: sign('withdraw'),
      open: () => openWebView(withdrawUrl, { title: incomeTitle }),
    },
    {
      title: '充值',
      picture: (
        <>
          {sign('recharge')}
          {rechargeMark}
        </>
      ),
      open: openRecharge,
    },
  ]
  return (
    <nav className={css.bar}>
      {shortcuts.map(({ title, picture, open, busy }) => (
        <button
          type="button"
          key={title}
          className={css.shortcut}
          aria-busy={busy}
          onClick={() => void open()}
        >
          <span className={css.picture}>{picture}</span>
          {title}
        </button>
      ))}
    </nav>
  )
}

/** The portrait of the latest visitor. */
function VisitorPicture({ visit }: { visit: VisitInfo | null }) {
  const { picture, visitor } = mineLook()
  const isNew = visit !== null && visit.visitCnt > 0
  return (
    <>
      {visit?.headPic && (isNew || visitor === 'always') ? (
        <span
          className={css.visitor}
          style={{ backgroundImage: `url(${assetUrl(picture('bg_visit_header.png'))})` }}
        >
          <span className={visitor === 'blurred' ? css.blurred : undefined}>
            <AvatarView url={visit.headPic} size={36} />
          </span>
        </span>
      ) : (
        <Asset name={picture('icon_msg_visitor.png')} width={36} height={36} />
      )}
      <Asset name={picture('icon_msg_visitor_love.png')} width={14} height={12} className={css.heart} />
      {isNew && <NewsDot className={css.dot} />}
    </>
  )
}
