import { useEffect, useRef } from 'react'
import { useBack, usePage } from '~/navigation/usePage'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { useGuarded } from '~/ui/useGuarded'
import type { AiCharacterForm } from './AiCharacterForm'
import { keepCompanion } from './keepCompanion'

/**
 * Asks a user who leaves the page with unsaved changes whether to do so. Gives a function to call once the form is
 * saved.
 */
export function useLeaveQuestion(form: AiCharacterForm): () => void {
  const { signal, pop } = usePage()
  const contents = () => JSON.stringify(form.toRequestMap())
  const saved = useRef<string | null>(null)
  saved.current ??= contents()
  const forget = useRef(() => {})
  useEffect(() => {
    if (form.robotId === 0) forget.current = keepCompanion(form, signal)
  }, [form, signal])
  const [ask] = useGuarded(async () => {
    const leaves = await showConfirmDialog('退出后，未保存的内容将会丢失', {
      confirmText: '继续编辑',
      cancelText: '退出',
      signal,
    })
    if (leaves === false) pop()
  })
  useBack(() => {
    const hasChanged = form.uploads.state > 0 || contents() !== saved.current
    if (hasChanged) void ask()
    return hasChanged
  })
  return () => {
    saved.current = contents()
    forget.current()
  }
}
