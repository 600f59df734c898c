import { type ComponentType, createElement, type ReactNode, useEffect, useEffectEvent, useState } from 'react'
import { useKitTexts } from '~/foundation/i18n/kit-texts'
import { ErrorBoundary } from '../kit/states/ErrorBoundary'
import { ErrorState } from '../kit/states/ErrorState'
import { Loading } from '../kit/states/Loading'
import { type ToastAction, toast } from '../toast/toast'
import { ScriptGoneError } from './prefetch-chunks'
import { whenIdle } from './when-idle'

type Load<Props> = () => Promise<ComponentType<Props>>

/** One that has `open` is not loaded while that is false. */
type DialogProps = { open?: unknown } & ({ onClose(): void } | { onCancel(): void })

/**
 * A component whose code is loaded when it is first shown. It needs no boundary around it. Its kind says what happens when
 * the code does not arrive:
 *
 * - `view` says so in its place and offers another try. Until the code is there it shows `placeholder`, by default a spinner.
 * - `dialog` says so in a notice and closes, so that the next press loads again.
 * - `piece`, which nobody asked for by a press, stays away, and tries again when the user or the network returns.
 *
 * A dialog that fails while rendering closes too, and such a piece stays away. A view has the boundary of the place that shows it.
 */
export function onDemand<Props extends object>(load: Load<Props>, kind?: 'view', placeholder?: ReactNode): ComponentType<Props>
export function onDemand<Props extends DialogProps>(load: Load<Props>, kind: 'dialog'): ComponentType<Props>
export function onDemand<Props extends object>(load: Load<Props>, kind: 'piece'): ComponentType<Props>
export function onDemand<Props extends object>(
  load: Load<Props>,
  kind: keyof typeof hosts = 'view',
  placeholder: ReactNode = <Loading />,
): ComponentType<Props> {
  const code = sharedCode(load)
  const Host = hosts[kind]
  const component: ComponentType<Props> = (props) => <Host code={code} props={props} placeholder={placeholder} />
  loaders.set(component, code.load)
  return component
}

const loaders = new WeakMap<object, () => Promise<unknown>>()

/** Loads the code of such a component while its place still waits for something else. Any other component has its code already. */
export function loadAhead(component: object): void {
  void loaders.get(component)?.()
}

/** The same once somebody begins to use the window: what is typed right after the press that shows it finds it there. */
export function loadAtFirstUse(component: object): void {
  const listening = new AbortController()
  const load = () => {
    listening.abort()
    whenIdle(() => loadAhead(component))
  }
  for (const event of ['pointermove', 'pointerdown', 'keydown']) {
    globalThis.addEventListener?.(event, load, { signal: listening.signal, passive: true })
  }
}

interface Code<Props> {
  loaded(): ComponentType<Props> | undefined
  /** Gives nothing when the code did not arrive; the next call then loads again. */
  load(): Promise<ComponentType<Props> | undefined>
  /** Whether the server had no such script any more when it was last asked. Then only a new page may help. */
  isGone(): boolean
}

/** One load for all places that show the component. */
function sharedCode<Props>(load: Load<Props>): Code<Props> {
  let component: ComponentType<Props> | undefined
  let loading: ReturnType<Code<Props>['load']> | undefined
  let isGone = false
  return {
    loaded: () => component,
    isGone: () => isGone,
    load() {
      loading ??= load().then(
        (loaded) => (component = loaded),
        (failure: unknown) => {
          console.error('[on-demand] code could not be loaded', failure)
          loading = undefined
          isGone = failure instanceof ScriptGoneError
          return undefined
        },
      )
      return loading
    },
  }
}

/** Loads each time `isWanted` turns true. Not through Suspense, which keeps a failure for good and holds back what has arrived. */
function useCode<Props>(code: Code<Props>, isWanted: boolean, onFailure: () => void): ComponentType<Props> | undefined {
  const [component, setComponent] = useState(code.loaded)
  const fail = useEffectEvent(onFailure)
  useEffect(() => {
    if (component || !isWanted) return
    let isCurrent = true
    void code.load().then((loaded) => {
      if (!isCurrent) return
      if (loaded) setComponent(() => loaded)
      else fail()
    })
    return () => {
      isCurrent = false
    }
  }, [code, component, isWanted])
  return component
}

/** After a failure it loads again by itself when the network or the user returns. */
function useRetriedCode<Props>(code: Code<Props>) {
  const [failure, setFailure] = useState<'offline' | 'refused' | 'gone' | null>(null)
  const component = useCode(code, failure === null, () => {
    const refusal = code.isGone() ? 'gone' : 'refused'
    setFailure(navigator.onLine ? refusal : 'offline')
  })
  useEffect(() => {
    if (!failure) return
    const listening = new AbortController()
    for (const event of ['online', 'focus']) window.addEventListener(event, () => setFailure(null), { signal: listening.signal })
    return () => listening.abort()
  }, [failure])
  async function retry() {
    const loading = code.load()
    setFailure(null)
    if (failure === 'gone' && !(await loading) && code.isGone()) location.reload()
  }
  return { component, failure, retry }
}

interface HostProps<Props> {
  code: Code<Props>
  props: Props
  placeholder: ReactNode
}

function ViewHost<Props extends object>({ code, props, placeholder }: HostProps<Props>): ReactNode {
  const { component, failure, retry } = useRetriedCode(code)
  const texts = useKitTexts()
  if (component) return createElement(component, props)
  // Without a network there is nothing for the user to try.
  if (!failure || failure === 'offline') return placeholder
  const description = failure === 'gone' ? texts.maybeNewVersion : texts.tryOnceConnected
  return <ErrorState title={texts.screenNotLoaded} description={description} onRetry={retry} />
}

function DialogHost<Props extends object>({ code, props }: HostProps<Props>): ReactNode {
  const { open, onClose, onCancel }: object & { open?: unknown; onClose?(): void; onCancel?(): void } = props
  const texts = useKitTexts()
  const giveUp = (notice: string, action?: ToastAction) => {
    toast(notice, 'warn', { action })
    const close = onClose ?? onCancel
    close?.()
  }
  const component = useCode(code, open !== false, () => {
    if (code.isGone())
      giveUp(`${texts.screenNotLoaded}. ${texts.maybeNewVersion}`, { label: texts.refresh, onClick: () => location.reload() })
    else giveUp(`${texts.screenNotLoaded}. ${texts.tryOnceConnected}`)
  })
  return (
    <ErrorBoundary fallback={null} resetKey={open} onError={() => giveUp(`${texts.screenNotLoaded}.`)}>
      {component && createElement(component, props)}
    </ErrorBoundary>
  )
}

function PieceHost<Props extends object>({ code, props }: HostProps<Props>): ReactNode {
  const { component } = useRetriedCode(code)
  return (
    <ErrorBoundary fallback={null} resetKey={props}>
      {component && createElement(component, props)}
    </ErrorBoundary>
  )
}

const hosts = { view: ViewHost, dialog: DialogHost, piece: PieceHost }
