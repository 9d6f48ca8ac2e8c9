import { useEffect } from 'react'
import { isAskingForConsent, WelcomePage } from '~/account/consent/WelcomePage'
import { grayMode } from '~/core/appState'
import { codeChanges } from '~/core/Code'
import { shownEdition } from '~/core/editions'
import { pageStack } from '~/navigation/navigation'
import type { Page } from '~/navigation/Page'
import { PageStackView } from '~/navigation/PageStackView'
import { codeAt, findPage, readLocation } from '~/navigation/pages'
import { AppFrame } from '~/ui/AppFrame'
import { CodeView } from '~/ui/CodeView'
import { useWatch } from '~/ui/useWatch'
import css from './App.module.css'
import { PageErrorBoundary } from './PageErrorBoundary'
import { SpareBar } from './SpareBar'
import { removeSplash } from './start/splash'

/** The root view, which the start mounts. */
export function App() {
  const gray = useWatch(grayMode)
  const asking = useWatch(isAskingForConsent)
  const { pages } = useWatch(pageStack)
  const { name } = useWatch(shownEdition)
  const isStarted = useWatch(codeChanges, () => pages.some(isShowable))
  useEffect(() => {
    document.title = name
  }, [name])
  useEffect(() => {
    if (isStarted) removeSplash()
  }, [isStarted])
  return (
    <div className={`${css.app} ${gray ? css.gray : ''}`}>
      <AppFrame>
        {asking && !isStarted && <WelcomePage />}
        <PageStackView draw={drawPage} isShowable={isShowable} />
      </AppFrame>
    </div>
  )
}

/**
 * Whether a page can be shown. Until the start has finished, the launch picture or the question for the user's consent
 * covers everything.
 */
const isShowable = ({ path }: Page) => path !== '/welcome' && (codeAt(path)?.isShowable ?? true)

function drawPage({ key, path, query, extra }: Page) {
  const isLowest = pageStack.pages[0]?.key === key
  const code = codeAt(path)
  if (!code) return null
  const props = findPage(path) ? readLocation(path, query, extra) : { feature: '功能不可用' }
  return (
    <PageErrorBoundary header={path !== '/' && <SpareBar />}>
      <CodeView code={code} props={props} header={!isLowest && <SpareBar />} />
    </PageErrorBoundary>
  )
}
