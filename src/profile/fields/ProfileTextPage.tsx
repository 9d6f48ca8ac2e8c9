import { type ReactNode, useState } from 'react'
import { textLength } from '~/core/characters'
import { useBack, usePage } from '~/navigation/usePage'
import { askAgainIfLost } from '~/net/askAgainIfLost'
import { Button } from '~/ui/controls/Button'
import { TextField } from '~/ui/controls/TextField'
import { TitledPage } from '~/ui/controls/TitledPage'
import { showConfirmDialog } from '~/ui/dialogs/showConfirmDialog'
import { showToast } from '~/ui/feedback/toast'
import { useGuarded } from '~/ui/useGuarded'
import { useWatch } from '~/ui/useWatch'
import css from './fields.module.css'
import { TextEditSaveGate } from './TextEditSaveGate'

interface Way {
  initialText: string
  save: (text: string) => Promise<unknown>
  /** What the user reads once the text is saved. */
  saved: string
  /** The question to a user who leaves with an unsaved text. */
  leaveQuestion: string
}

interface Props extends Way {
  title: string
  saveText?: string
  label: string
  hint: string
  maxLength: number
  /** The height of the field in lines; more than 1 for a long text. */
  rows?: number
  className?: string
  /** Adds something in the field, behind the text. */
  after?: (text: string, setText: (text: string) => void) => ReactNode
}

/** A page that edits one text of the profile and gives back what was saved. */
export function ProfileTextPage({ title, saveText = '保存', after, ...props }: Props) {
  const { label, hint, maxLength, rows, className, ...way } = props
  const { text, setText, canSave, save, saving } = useTextEditor(way)
  const button = (
    <Button kind="text" busy={saving} disabled={!canSave} onClick={save}>
      {saveText}
    </Button>
  )
  return (
    <TitledPage title={title} actions={button}>
      <div className={css.column}>
        <TextField
          {...{ label, hint, maxLength, rows, className }}
          value={text}
          onChange={setText}
          after={after?.(text, setText)}
        />
        <p className={css.count}>
          {textLength(text)}/{maxLength}
        </p>
      </div>
    </TitledPage>
  )
}

function useTextEditor({ initialText, save: send, saved, leaveQuestion }: Way) {
  const { signal, pop } = usePage()
  const [gate] = useState(() => new TextEditSaveGate(initialText))
  const { text, canSave } = useWatch(gate)

  const [save, saving] = useGuarded(async () => {
    await askAgainIfLost(() => send(text), signal)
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
    if (canSave) void leave()
    return canSave
  })
  const setText = (next: string) => gate.change(next)
  return { text, setText, canSave, save: () => void save(), saving }
}
