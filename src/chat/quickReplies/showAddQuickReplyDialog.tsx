import { useState } from 'react'
import { Button } from '~/ui/controls/Button'
import { TextField } from '~/ui/controls/TextField'
import { type CloseDialog, openDialog } from '~/ui/dialogs/openDialog'
import { quickReplies } from './QuickReplyNotifier'
import css from './showAddQuickReplyDialog.module.css'

/** The greatest length of a greeting, in characters. */
const LONGEST = 30

/** Asks for a greeting that the user wants to keep. The dialog stays open until the service has taken the greeting. */
export function showAddQuickReplyDialog(signal: AbortSignal): Promise<void> {
  return openDialog((close) => <AddQuickReplyDialog close={close} />, { label: '添加招呼语', signal })
}

function AddQuickReplyDialog({ close }: { close: CloseDialog<void> }) {
  const [text, setText] = useState('')
  const content = text.trim()
  const add = async () => {
    await quickReplies().add(content)
    close()
  }
  return (
    <div className={css.dialog}>
      <h2>添加招呼语</h2>
      <TextField
        value={text}
        onChange={setText}
        hint={`内容最多${LONGEST}个字`}
        maxLength={LONGEST}
        rows={3}
        autoFocus
      />
      <div className={css.buttons}>
        <Button kind="outlined" height={46} onClick={() => close()}>
          取消
        </Button>
        <Button height={46} disabled={content === ''} action={add}>
          添加
        </Button>
      </div>
    </div>
  )
}
