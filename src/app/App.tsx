import { createElement, type ReactNode, Suspense, useEffect } from 'react'
import { grayMode } from '~/core/appState'
import { currentEdition } from '~/core/editions'
import { pageStack, startNavigation } from '~/navigation/navigation'
import type { Page } from '~/navigation/Page'
import { PageStackView } from '~/navigation/PageStackView'
import { AppFrame } from '~/ui/AppFrame'
import { NavBar } from '~/ui/controls/NavBar'
import { StatusView } from '~/ui/feedback/StatusView'
import { useWatch } from '~/ui/useWatch'
import css from './App.module.css'
import { PageErrorBoundary } from './PageErrorBoundary'
import { pageOf } from './pages'
import { matchRoute } from './routes'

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
        <PageStackView draw={drawPage} />
      </AppFrame>
    </div>
  )
}

const unknownPage = { page: 'featureUnavailable', props: { feature: '功能不可用' } } as const

function drawPage({ key, path, query, extra }: Page) {
  const isLowest = pageStack.pages[0]?.key === key
  const { page, props } = matchRoute(path, query, extra) ?? unknownPage
  return (
    <PageErrorBoundary header={path !== '/' && <NavBar />}>
      <Suspense fallback={<PageLoading header={!isLowest && <NavBar />} />}>
        {createElement(pageOf(page), props)}
      </Suspense>
    </PageErrorBoundary>
  )
}

/** Seen only when the page's code takes its time. */
function PageLoading({ header }: { header: ReactNode }) {
  return (
    <div className={css.loading}>
      {header}
      <StatusView kind="loading" />
    </div>
  )
}
