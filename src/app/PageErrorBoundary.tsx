import { Component, type ReactNode } from 'react'
import { log } from '~/platform/log'
import { StatusView } from '~/ui/feedback/StatusView'

interface Props {
  children: ReactNode
  /** Stays above the message: the way back. */
  header?: ReactNode
}

/** A page that fails says so, and leaves the others alone. */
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
