import { Component, type ReactNode } from 'react'
import { log } from '~/platform/log'
import { StatusView } from '~/ui/feedback/StatusView'
import { retryFailedPages } from './lazyPage'

interface Props {
  children: ReactNode
  /** Stays above the message: the way back. */
  header?: ReactNode
}

/** A page that fails says so, and leaves the others alone. */
export class PageErrorBoundary extends Component<Props, { failed: boolean }> {
  override state = { failed: false }
  #tries = 0

  static getDerivedStateFromError() {
    return { failed: true }
  }

  override componentDidCatch(error: unknown) {
    log.error('A page has failed', error)
  }

  /** A second failure may come from code that the browser keeps: only a new start of the app helps then. */
  #retry = async () => {
    const again = this.#tries++ > 0
    if (again && (await isReachable())) location.reload()
    else {
      retryFailedPages()
      this.setState({ failed: false })
    }
  }

  override render() {
    if (!this.state.failed) return this.props.children
    return (
      <>
        {this.props.header}
        <StatusView kind="error" message="页面加载失败" onButton={this.#retry} />
      </>
    )
  }
}

const isReachable = () =>
  fetch(location.origin, { method: 'HEAD', cache: 'no-store' }).then(
    (answer) => answer.ok,
    () => false,
  )
