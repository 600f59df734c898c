import { Component, type ComponentType, createElement, lazy, type ReactNode } from 'react'
import { ErrorState } from '../kit/states/ErrorState'

/** How long a failed load stays failed: until its error is on screen, so that only the user's next try loads again. */
const failureMs = 1000

/** The code of a component did not arrive. */
class LoadFailure extends Error {
  override name = 'LoadFailure'
}

/** Without a network there is nothing to try; what is loading goes on when it is back. */
async function loadWithNetwork<Loaded>(load: () => Promise<Loaded>): Promise<Loaded> {
  try {
    return await load()
  } catch (failure) {
    if (navigator.onLine) throw new LoadFailure(failure instanceof Error ? failure.message : String(failure))
    await new Promise((resume) => window.addEventListener('online', resume, { once: true }))
    return loadWithNetwork(load)
  }
}

/** A component whose code is loaded when it is first shown. */
export function onDemand<Props extends object>(load: () => Promise<ComponentType<Props>>): ComponentType<Props> {
  // React itself would keep a failure for good.
  const loadOnce = () =>
    lazy(async () => {
      try {
        return { default: await loadWithNetwork(load) }
      } catch (failure) {
        setTimeout(() => {
          View = loadOnce()
        }, failureMs)
        throw failure
      }
    })
  let View: ComponentType<Props> = loadOnce()
  return (props) => createElement(View, props)
}

interface State {
  failure: { error: unknown } | null
}

/** Keeps what surrounds a screen in use when the screen's code does not arrive. Any other failure goes on upwards. */
export class LoadBoundary extends Component<{ children: ReactNode }, State> {
  override state: State = { failure: null }

  static getDerivedStateFromError(error: unknown): State {
    return { failure: { error } }
  }

  override render(): ReactNode {
    const { failure } = this.state
    if (!failure) return this.props.children
    if (!(failure.error instanceof LoadFailure)) throw failure.error
    return (
      <ErrorState
        title="화면을 불러오지 못했습니다"
        description="서버에 연결되면 다시 시도해 주세요."
        onRetry={() => this.setState({ failure: null })}
      />
    )
  }
}
