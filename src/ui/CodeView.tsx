import { type ComponentType, createElement, type ReactNode } from 'react'
import { type Code, codeChanges } from '~/core/Code'
import css from './CodeView.module.css'
import { codeHasCome, tellOfLostCode } from './dialogs/tellOfLostCode'
import { StatusView } from './feedback/StatusView'
import { useWatch } from './useWatch'

interface Props<P extends object> {
  code: Code<ComponentType<P>>
  props: P
  /** A view above the loading sign or the failure, with which the user can go back. */
  header?: ReactNode
}

/** Draws a view whose code may still be on its way; until then a loading sign. */
export function CodeView<P extends object>({ code, props, header }: Props<P>) {
  const phase = useWatch(codeChanges, () => code.phase)
  if (code.value) return createElement(code.value, props)
  return (
    <div className={css.loading}>
      {header}
      {phase === 'failed' ? (
        <StatusView kind="error" message="页面加载失败" onButton={() => fetchAgain(code)} />
      ) : (
        <StatusView kind="loading" />
      )}
    </div>
  )
}

async function fetchAgain(code: Code<unknown>): Promise<void> {
  if (await code.load()) codeHasCome()
  else await tellOfLostCode()
}
