import { Component, type ReactNode } from 'react'
import { log } from '~/platform/log'
import { StatusView } from '~/ui/feedback/StatusView'

interface Props {
  children: ReactNode
  /** A view above the message, with which the user can go back. */
  header?: ReactNode
}

/** Shows a message in place of a page that fails, and leaves the other pages alone. */
export class PageErrorBoundary extends Component<Props, { failed: boolean }> {
  override state = { failed: false }

  static getDerivedStateFromError() {
    return { failed: true }
  }

  override componentDidCatch(error: unknown) {
    log.error('A page has failed', error)
  }

  override render() {
    if (!this.state.failed) return this.props.children
    return (
      <>
        {this.props.header}
        <StatusView
          kind="empty"
          message="页面加载失败"
          buttonText="重新加载"
          onButton={() => this.setState({ failed: false })}
        />
      </>
    )
  }
}
