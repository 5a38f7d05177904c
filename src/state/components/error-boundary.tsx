import { Component, type ReactNode } from 'react'

interface ErrorBoundaryProps {
  onError?(error: unknown): void
  /** What stands in place of the broken component; nothing when absent. */
  renderFailure?(retry: () => void): ReactNode
  children: ReactNode
}

/** Keeps a component that cannot be drawn from taking along what is around it. */
export class ErrorBoundary extends Component<ErrorBoundaryProps, { hasFailed: boolean }> {
  override state = { hasFailed: false }

  static getDerivedStateFromError() {
    return { hasFailed: true }
  }

  override componentDidCatch(error: unknown) {
    this.props.onError?.(error)
  }

  private retry = () => this.setState({ hasFailed: false })

  override render() {
    const { renderFailure, children } = this.props
    return this.state.hasFailed ? renderFailure?.(this.retry) : children
  }
}
