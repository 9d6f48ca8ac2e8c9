import { useEffect } from 'react'
import { grayMode } from '~/core/appState'
import { currentEdition } from '~/core/editions'
import { pageStack, startNavigation } from '~/navigation/navigation'
import type { Page } from '~/navigation/Page'
import { PageStackView } from '~/navigation/PageStackView'
import { codeAt, findPage, readLocation } from '~/navigation/pages'
import { AppFrame } from '~/ui/AppFrame'
import { CodeView } from '~/ui/CodeView'
import { NavBar } from '~/ui/controls/NavBar'
import { useWatch } from '~/ui/useWatch'
import css from './App.module.css'
import { PageErrorBoundary } from './PageErrorBoundary'

/** The one view that start-up mounts. */
export function App() {
  const gray = useWatch(grayMode)
  useEffect(() => {
    document.title = currentEdition().name
    return startNavigation()
  }, [])
  return (
    <div className={`${css.app} ${gray ? css.gray : ''}`}>
      <AppFrame>
        <PageStackView draw={drawPage} isShowable={({ path }) => codeAt(path)?.isShowable ?? true} />
      </AppFrame>
    </div>
  )
}

function drawPage({ key, path, query, extra }: Page) {
  const isLowest = pageStack.pages[0]?.key === key
  const code = codeAt(path)
  if (!code) return null
  const props = findPage(path) ? readLocation(path, query, extra) : { feature: '功能不可用' }
  return (
    <PageErrorBoundary header={path !== '/' && <NavBar />}>
      <CodeView code={code} props={props} header={!isLowest && <NavBar />} />
    </PageErrorBoundary>
  )
}
