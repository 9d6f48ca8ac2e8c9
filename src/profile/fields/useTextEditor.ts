import { useState } from 'react'
import { useBack, usePage } from '~/navigation/usePage'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { showToast } from '~/ui/feedback/toast'
import { useGuarded } from '~/ui/useGuarded'

interface Way {
  initialText: string
  save: (text: string) => Promise<unknown>
  /** What the user reads once it is saved. */
  saved: string
  /** Asks somebody who leaves with a changed text. */
  leaveQuestion: string
}

/** The text of a page that edits one value of the profile and gives back what was saved. */
export function useTextEditor({ initialText, save: send, saved, leaveQuestion }: Way) {
  const { signal, pop } = usePage()
  const [text, setText] = useState(initialText)
  const changed = text !== '' && text !== initialText

  const [save, saving] = useGuarded(async () => {
    await send(text)
    if (signal.aborted) return
    showToast(saved)
    pop(text)
  })
  const [leave] = useGuarded(async () => {
    const answer = await showConfirmDialog(leaveQuestion, {
      title: '保存提示',
      confirmText: '保存',
      cancelText: '不保存',
      signal,
    })
    if (answer) await save()
    else if (answer === false) pop()
  })
  useBack(() => {
    if (changed) void leave()
    return changed
  })
  return { text, setText, changed, save: () => void save(), saving }
}
