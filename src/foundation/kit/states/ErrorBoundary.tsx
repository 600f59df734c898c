import { Component, type ErrorInfo, type ReactNode } from 'react'

interface ErrorBoundaryProps {
  /** Stands in place of children that failed to render; `retry` renders them again. */
  fallback: ReactNode | ((error: unknown, retry: () => void) => ReactNode)
  /** When this changes, failed children are tried again: the record of a row, say. Unlike `key` it leaves sound ones mounted. */
  resetKey?: unknown
  onError?(error: unknown, info: ErrorInfo): void
  children: ReactNode
}

interface State {
  failure: { error: unknown } | null
  resetKey: unknown
}

/** Keeps a failure while rendering to its own place. React writes it to the console. */
export class ErrorBoundary extends Component<ErrorBoundaryProps, State> {
  override state: State = { failure: null, resetKey: this.props.resetKey }

  static getDerivedStateFromError(error: unknown): Partial<State> {
    return { failure: { error } }
  }

  static getDerivedStateFromProps({ resetKey }: ErrorBoundaryProps, state: State): State | null {
    return Object.is(resetKey, state.resetKey) ? null : { failure: null, resetKey }
  }

  override componentDidCatch(error: unknown, info: ErrorInfo): void {
    this.props.onError?.(error, info)
  }

  override render(): ReactNode {
    const { fallback, children } = this.props
    const { failure } = this.state
    if (!failure) return children
    return typeof fallback === 'function' ? fallback(failure.error, () => this.setState({ failure: null })) : fallback
  }
}
