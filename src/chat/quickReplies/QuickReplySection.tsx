import { useRemoval } from '~/ui/lists/useRemoval'
import { Icon } from '~/ui/pictures/Icon'
import { useGuarded } from '~/ui/useGuarded'
import type { QuickReplyBean } from './FastReplyBean'
import css from './QuickReplySection.module.css'

/** The number of remaining uses from which it is not shown. */
const PLENTY = 6

interface Props {
  /** Whether these are topics for all users, which neither run out nor can be deleted. */
  isHot?: boolean
  items: readonly QuickReplyBean[]
  onSelect: (item: QuickReplyBean) => void
  onDelete?: (item: QuickReplyBean) => Promise<void>
}

export function QuickReplySection({ isHot = false, items, onSelect, onDelete }: Props) {
  const remove = useRemoval(async (item: QuickReplyBean) => onDelete?.(item))
  if (items.length === 0) return <p className={css.empty}>暂无招呼语</p>
  return (
    <ul className={css.list} data-scroller>
      {items.map((item) => (
        <li key={item.replyId} className={css.row}>
          <button type="button" className={css.content} onClick={() => onSelect(item)}>
            <span>{item.content}</span>
            {!isHot && item.remainTimes !== null && item.remainTimes < PLENTY && (
              <small data-spent={item.remainTimes <= 0}>剩余{item.remainTimes}次</small>
            )}
          </button>
          {!isHot && onDelete && <DeleteButton item={item} onDelete={remove} />}
        </li>
      ))}
    </ul>
  )
}

function DeleteButton({ item, onDelete }: Required<Pick<Props, 'onDelete'>> & { item: QuickReplyBean }) {
  const [remove, removing] = useGuarded(() => onDelete(item))
  return (
    <button
      type="button"
      className={css.delete}
      aria-label={`删除“${item.content}”`}
      disabled={removing}
      onClick={() => void remove()}
    >
      <Icon name="close" size={18} />
    </button>
  )
}
