import { conversationList } from '~/im/conversations/ConversationListNotifier'
import { conversationLook } from '~/im/views/conversationLook'
import { usePage } from '~/navigation/usePage'
import { checkVisitorPermission } from '~/social/visitors/checkVisitorPermission'
import { Badge } from '~/ui/controls/Badge'
import { Asset } from '~/ui/pictures/Asset'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { useGuarded } from '~/ui/useGuarded'
import { useWatch } from '~/ui/useWatch'
import css from './VisitorCard.module.css'

/** The card that tells of visitors to the user's page, without their faces: the list behind it is for members. */
export function VisitorCard() {
  const { signal } = usePage()
  const count = useWatch(conversationList, (state) => state.chatHome?.visitCnt ?? 0)
  const visitor = useWatch(conversationList, (state) => state.chatHome?.visitInfo ?? null)
  const [open, busy] = useGuarded(() => checkVisitorPermission(signal, 'Visit'))
  const look = conversationLook()
  const known = [visitor?.age && `${visitor.age}岁`, visitor?.distance && `离你${visitor.distance}`]
    .filter(Boolean)
    .join('，')
  return (
    <button type="button" className={css.card} aria-busy={busy} onClick={open}>
      <span className={css.portrait}>
        <span className={css.face}>
          {visitor ? (
            <NetworkImageView url={visitor.headPic} width={64} height={64} className={css.blurred} />
          ) : (
            <Asset name={look.visitor} width={64} height={64} fit="cover" />
          )}
        </span>
        <span className={css.badge}>
          <Badge count={count} unit="次来访" />
        </span>
      </span>
      <span className={css.text}>
        <b className={css.title} style={{ fontWeight: look.nameWeight }}>
          最近谁看过你
        </b>
        <span className={css.note} style={{ WebkitLineClamp: look.visitorLines }}>
          {known ? `其中一人${known}` : '对你感兴趣的人一直默默关注着你'}
        </span>
      </span>
      <span className={css.look}>去看看</span>
    </button>
  )
}
