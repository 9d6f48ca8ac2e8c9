import { Component, type ReactNode } from 'react'
import { log } from '~/platform/log'

interface Props {
  children: ReactNode
  /** Draws something in place of a view that has failed; nothing by default. `again` tries the view anew. */
  instead?: (again: () => void) => ReactNode
  /** Called for an error in the view. When this throws, the error goes on to what stands above. */
  onError?: (error: unknown) => void
}

/** Takes a view that fails out of the screen, and leaves everything around it alone. */
export class ErrorBoundary extends Component<Props, { failed: boolean }> {
  override state = { failed: false }

  static getDerivedStateFromError() {
    return { failed: true }
  }

  override componentDidCatch(error: unknown) {
    log.error('A view has failed', error)
    this.props.onError?.(error)
  }

  override render() {
    return this.state.failed
      ? this.props.instead?.(() => this.setState({ failed: false }))
      : this.props.children
  }
}
