import { Component, type ErrorInfo, type ReactNode } from 'react'
import { ErrorState } from '~/foundation/kit/states/ErrorState'
import { errorMessage } from '~/platform/bridge/errors'

interface PluginErrorBoundaryProps {
  pluginId: string
  children: ReactNode
}

interface State {
  failure: { error: unknown } | null
}

/** Keeps a plugin that fails while rendering from taking the window with it. */
export class PluginErrorBoundary extends Component<PluginErrorBoundaryProps, State> {
  override state: State = { failure: null }

  static getDerivedStateFromError(error: unknown): State {
    return { failure: { error } }
  }

  override componentDidCatch(error: unknown, info: ErrorInfo): void {
    console.error(`[plugin:${this.props.pluginId}] crash`, error, info.componentStack)
  }

  override render(): ReactNode {
    const { failure } = this.state
    if (!failure) return this.props.children
    return <ErrorState title="플러그인 오류" description={errorMessage(failure.error)} onRetry={() => this.setState({ failure: null })} />
  }
}
