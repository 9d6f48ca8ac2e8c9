import { chooseEdition } from '~/core/chosenEdition'
import { allEditions, currentEdition } from '~/core/editions'
import { openDialog } from '~/ui/dialogs/openDialog'
import { showToast } from '~/ui/feedback/toast'
import css from './dialogs.module.css'

/** Lets the tester choose the edition with which the app starts next time. */
export async function showEditionDialog(signal: AbortSignal): Promise<void> {
  const chosen = await openDialog<string>((close) => <EditionList choose={close} />, {
    label: '选择渠道',
    signal,
  })
  if (!chosen) return
  await chooseEdition(chosen)
  signal.throwIfAborted()
  const { name, code } = currentEdition()
  showToast(`已切换到${name}(${code})，重启后生效`)
}

function EditionList({ choose }: { choose: (code: string) => void }) {
  const current = currentEdition().code
  const editions = allEditions().sort((a, b) => (a.code < b.code ? -1 : 1))
  return (
    <div className={css.dialog}>
      <h2 className={css.title}>选择渠道</h2>
      {editions.map(({ name, code }) => (
        <button key={code} type="button" className={css.row} onClick={() => choose(code)}>
          {name} ({code})
          {code === current && (
            <svg className={css.check} viewBox="0 0 18 18" role="img" aria-label="已选择">
              <path d="m3 9.5 4 4 8-9" fill="none" stroke="currentColor" strokeWidth="2" />
            </svg>
          )}
        </button>
      ))}
    </div>
  )
}
