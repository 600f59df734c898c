import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { errorMessage } from '~/platform/bridge/errors'
import { createLoader, type Loader, type LoadState } from './loader'

/** Everything the answer depends on. Compared as JSON, so a list or a query may be written in place. */
export type LoadKey = string | number | boolean | object

export interface Load<Data> extends LoadState<Data> {
  /** Asks again at once, as a retry button does. Never rejects. */
  reload(): Promise<void>
  /** Asks again silently, for polls and pushed events: one request at a time with one trailing. A failure is only logged. */
  refresh(): Promise<void>
  /** Replaces the data, after a save. Does nothing once the key has changed; an answer under way cannot undo it. */
  setData(data: Data): void
  /** As `setData`, from the data held now. Before the first answer it causes a `refresh` instead. */
  update(change: (data: Data) => Data): void
}

export interface LoadOptions<Data> {
  /** Shows the data of the previous key until the new key has its own, as the results of a search do. */
  keepPrevious?: boolean
  /** The wording of `error`; by default the failure's own. */
  errorText?(failure: unknown): string
  /** Lets a failed `refresh` count like any other failure. */
  reportsRefreshFailure?: boolean
  /** Neither is called for an overtaken request, or after the view has gone. */
  onLoaded?(data: Data): void
  onFailure?(failure: unknown): void
}

interface Held<Data> extends LoadState<Data> {
  id: string | null
  /** The last data of any key. */
  lastData: Data | undefined
}

const nothing = { id: null, data: undefined, error: undefined, isLoading: false }

/**
 * Loads when the view appears and whenever the key changes; only the answer to the latest request counts. A key of null or
 * undefined loads nothing. What depends on nothing takes its name as the key. The signal tells a `fetch` of several steps
 * that it was overtaken.
 */
export function useLoad<const Key extends LoadKey, Data>(
  key: Key | null | undefined,
  fetch: (key: Key, signal: AbortSignal) => Promise<Data>,
  options: LoadOptions<Data> = {},
): Load<Data> {
  const id = key === null || key === undefined ? null : JSON.stringify(key)
  const [held, setHeld] = useState<Held<Data>>({ ...nothing, lastData: undefined })
  const open = useRef<{ id: string; loader: Loader<Data> }>(undefined)

  const currentKey = useEffectEvent(() => key)
  const ask = useEffectEvent(fetch)
  const onLoaded = useEffectEvent((data: Data) => options.onLoaded?.(data))
  const onFailure = useEffectEvent((failure: unknown, isSilent: boolean) => {
    if (isSilent && !options.reportsRefreshFailure) {
      console.warn('[load] refresh failed', failure)
      return undefined
    }
    options.onFailure?.(failure)
    return (options.errorText ?? errorMessage)(failure)
  })

  useEffect(() => {
    const asked = currentKey()
    if (id === null || asked === null || asked === undefined) return
    const loader = createLoader<Data>({ fetch: (signal) => ask(asked, signal), onLoaded, onFailure }, (state) =>
      setHeld(({ lastData }) => ({ ...state, id, lastData: state.data === undefined ? lastData : state.data })),
    )
    open.current = { id, loader }
    void loader.reload()
    return () => {
      loader.close()
      setHeld(({ lastData }) => ({ ...nothing, lastData }))
    }
  }, [id])

  const change = (next: (data: Data | undefined) => Data | undefined) => {
    if (open.current?.id === id) open.current.loader.change(next)
  }
  const state = held.id === id ? held : { ...nothing, isLoading: id !== null }
  return {
    data: options.keepPrevious ? held.lastData : state.data,
    error: state.error,
    isLoading: state.isLoading,
    reload: async () => open.current?.loader.reload(),
    refresh: async () => open.current?.loader.refresh(),
    setData: (data) => change(() => data),
    update: (next) => change((data) => (data === undefined ? data : next(data))),
  }
}
