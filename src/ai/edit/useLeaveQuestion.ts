import { useRef } from 'react'
import { useBack, usePage } from '~/navigation/usePage'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { useGuarded } from '~/ui/useGuarded'
import type { AiCharacterForm } from './AiCharacterForm'

/** Asks somebody who leaves with something unsaved. Gives what to call once it is saved. */
export function useLeaveQuestion(form: AiCharacterForm): () => void {
  const { signal, pop } = usePage()
  const contents = () => JSON.stringify(form.toRequestMap())
  const saved = useRef<string | null>(null)
  saved.current ??= contents()
  const [ask] = useGuarded(async () => {
    const leaves = await showConfirmDialog('退出后，未保存的内容将会丢失', {
      confirmText: '继续编辑',
      cancelText: '退出',
      signal,
    })
    if (leaves === false) pop()
  })
  useBack(() => {
    const hasChanged = contents() !== saved.current
    if (hasChanged) void ask()
    return hasChanged
  })
  return () => {
    saved.current = contents()
  }
}
