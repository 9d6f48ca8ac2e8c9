import { useEffect, useState } from 'react'
import { moments } from '~/core/moments'
import { usePage } from '~/navigation/usePage'
import { Icon } from '~/ui/pictures/Icon'
import { useGuarded } from '~/ui/useGuarded'
import { useMoments } from '~/ui/useMoments'
import { useWatch } from '~/ui/useWatch'
import { type PermissionHintKind, PermissionHintNotifier } from './PermissionHintNotifier'
import css from './PushPermissionBar.module.css'

const texts: Readonly<Record<PermissionHintKind, string>> = {
  notification: '开启通知，别错过TA的任何消息',
  floatWindow: '开启站外通知，不漏掉任何消息',
}

/** Makes a page's hint that a permission is missing; it checks again whenever the app comes back. */
export function usePermissionHint(): PermissionHintNotifier {
  const { signal } = usePage()
  const [hint] = useState(() => new PermissionHintNotifier(signal))
  useEffect(() => void hint.refresh(), [hint])
  useMoments([moments.userBack], () => hint.refresh({ delay: true }))
  return hint
}

/** Asks the user for a missing permission; draws nothing while none is missing. */
export function PushPermissionBar({ hint }: { hint: PermissionHintNotifier }) {
  const kind = useWatch(hint)
  const [open] = useGuarded(() => hint.open())
  if (!kind) return null
  return (
    <div className={css.bar}>
      <button type="button" className={css.text} onClick={open}>
        <span>{texts[kind]}</span>
        <b>去开启</b>
      </button>
      <button type="button" className={css.close} aria-label="关闭" onClick={() => hint.dismiss()}>
        <Icon name="close" size={18} color="var(--color-text-faint)" />
      </button>
    </div>
  )
}
