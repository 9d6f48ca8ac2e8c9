import type { ReactNode } from 'react'
import { openMyDynamic } from '~/feed/public'
import type { VisitInfo } from '~/im/models/ChatHomeInfo'
import { openWebView } from '~/media/public'
import { usePage } from '~/navigation/usePage'
import { checkVisitorPermission } from '~/social/visitors/checkVisitorPermission'
import { Asset, assetUrl } from '~/ui/pictures/Asset'
import { AvatarView } from '~/ui/pictures/AvatarView'
import { useGuarded } from '~/ui/useGuarded'
import { openRecharge } from '~/wallet/public'
import css from './MineShortcutBar.module.css'

interface Props {
  visit: VisitInfo | null
  withdrawUrl: string
}

const picture = (name: string) => (
  <Asset name={`assets/images/mine/icon_mine_${name}.png`} width={48} height={48} />
)

export function MineShortcutBar({ visit, withdrawUrl }: Props) {
  const { signal } = usePage()
  const [showVisitors] = useGuarded(() => checkVisitorPermission(signal, 'MyVisitor'))
  const shortcuts: { title: string; picture: ReactNode; open: () => unknown }[] = [
    { title: '谁看过我', picture: <VisitorPicture visit={visit} />, open: showVisitors },
    { title: '我的动态', picture: picture('my_dynamic'), open: () => openMyDynamic() },
    { title: '收益', picture: picture('withdraw'), open: () => openWebView(withdrawUrl, { title: '提现' }) },
    { title: '充值', picture: picture('recharge'), open: openRecharge },
  ]
  return (
    <nav className={css.bar}>
      {shortcuts.map(({ title, picture, open }) => (
        <button type="button" key={title} className={css.shortcut} onClick={() => void open()}>
          <span className={css.picture}>{picture}</span>
          {title}
        </button>
      ))}
    </nav>
  )
}

/** The portrait of the latest visitor, blurred so that nobody is recognised. */
function VisitorPicture({ visit }: { visit: VisitInfo | null }) {
  const isNew = visit !== null && visit.visitCnt > 0
  return (
    <>
      {isNew && visit.headPic !== '' ? (
        <span
          className={css.visitor}
          style={{ backgroundImage: `url(${assetUrl('assets/images/mine/bg_visit_header.png')})` }}
        >
          <span className={css.blurred}>
            <AvatarView url={visit.headPic} size={36} />
          </span>
        </span>
      ) : (
        <Asset name="assets/images/mine/icon_msg_visitor.png" width={36} height={36} />
      )}
      <Asset
        name="assets/images/mine/icon_msg_visitor_love.png"
        width={14}
        height={12}
        className={css.heart}
      />
      {isNew && <span className={css.dot} />}
    </>
  )
}
