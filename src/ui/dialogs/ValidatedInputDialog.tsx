import { useState } from 'react'
import { ApiError } from '~/net/ApiError'
import { Button } from '../controls/Button'
import { TextField } from '../controls/TextField'
import { tellFailure } from '../feedback/errors'
import { dismissKeyboard } from '../helpers/dismissKeyboard'
import { Icon } from '../pictures/Icon'
import { useGuarded } from '../useGuarded'
import { type CloseDialog, openDialog } from './openDialog'
import css from './ValidatedInputDialog.module.css'

const REFUSED = '文案不合规，请重新输入'

interface Options {
  title: string
  maxLength: number
  /**
   * Asks the service about the text. An `ApiError` or false means that the service refuses the text. Any other failure
   * says nothing about the text, which then stays.
   */
  check: (text: string) => Promise<unknown>
  signal?: AbortSignal
}

/** Asks for a short text that the service has to accept; gives undefined when the user closes the dialog. */
export function showValidatedInputDialog({ signal, ...options }: Options): Promise<string | undefined> {
  return openDialog<string>(
    (close, closed) => <ValidatedInputDialog {...options} close={close} closed={closed} />,
    { label: options.title, signal },
  )
}

/** Gives why the service refuses a text; null for one that it accepts. */
async function refusalOf(text: string, check: Options['check']): Promise<unknown> {
  try {
    return (await check(text)) === false ? new Error(REFUSED) : null
  } catch (error) {
    if (error instanceof ApiError) return error
    throw error
  }
}

interface Props extends Omit<Options, 'signal'> {
  close: CloseDialog<string>
  closed: AbortSignal
}

function ValidatedInputDialog({ title, maxLength, check, close, closed }: Props) {
  const [text, setText] = useState('')
  const closeKeyboardAndPop = (result?: string) => {
    dismissKeyboard()
    close(result)
  }
  const [checkTextCompliance, checking] = useGuarded(async () => {
    const trimmed = text.trim()
    if (trimmed === '') return
    const refusal = await refusalOf(trimmed, check)
    closed.throwIfAborted()
    if (!refusal) return closeKeyboardAndPop(trimmed)
    setText('')
    tellFailure(refusal, REFUSED)
  })
  return (
    <div className={css.card}>
      <h2 className={css.title}>{title}</h2>
      <TextField
        value={text}
        onChange={setText}
        hint="请输入"
        maxLength={maxLength}
        counter
        autoFocus
        onEnter={() => void checkTextCompliance()}
      />
      <Button
        style={{ width: 150, marginTop: 30 }}
        disabled={checking}
        onClick={() => void checkTextCompliance()}
      >
        {checking ? '校验中...' : '创建'}
      </Button>
      <button type="button" className={css.close} aria-label="关闭" onClick={() => closeKeyboardAndPop()}>
        <Icon name="close" size={22} />
      </button>
    </div>
  )
}
