import type { ReactNode } from 'react'
import { ErrorBoundary } from '~/ui/ErrorBoundary'
import { StatusView } from '~/ui/feedback/StatusView'

interface Props {
  children: ReactNode
  /** A view above the message, with which the user can go back. */
  header?: ReactNode
}

/** Shows a message in place of a page that fails, and leaves the other pages alone. */
export const PageErrorBoundary = ({ children, header }: Props) => (
  <ErrorBoundary
    instead={(again) => (
      <>
        {header}
        <StatusView kind="empty" message="页面加载失败" buttonText="重新加载" onButton={again} />
      </>
    )}
  >
    {children}
  </ErrorBoundary>
)
