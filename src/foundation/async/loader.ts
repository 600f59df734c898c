import { oneAtATime } from './pacing/one-at-a-time'

export interface LoadState<Data> {
  /** Undefined until the first answer. It stays while the same key reloads, and when that fails. */
  data: Data | undefined
  /** The text of the last failure, until the next `reload` or answer. */
  error: string | undefined
  /** During the first load and a `reload`; not during a `refresh`. */
  isLoading: boolean
}

interface LoadSource<Data> {
  fetch(signal: AbortSignal): Promise<Data>
  onLoaded(data: Data): void
  /** Answers with the error to show, or with none to leave things as they are. */
  onFailure(failure: unknown, isSilent: boolean): string | undefined
}

export type Loader<Data> = ReturnType<typeof createLoader<Data>>

/** The requests of `useLoad` for one key, and their races. */
export function createLoader<Data>(source: LoadSource<Data>, publish: (state: LoadState<Data>) => void) {
  let latest: AbortController | undefined
  let state: LoadState<Data> = { data: undefined, error: undefined, isLoading: true }
  let underWay: Promise<void> | undefined
  let changes = 0
  let isClosed = false

  function show(change: Partial<LoadState<Data>>) {
    state = { ...state, ...change }
    publish(state)
  }

  async function request(isSilent: boolean) {
    latest?.abort()
    latest = new AbortController()
    const { signal } = latest
    const changesBefore = changes
    const [outcome] = await Promise.allSettled([(async () => source.fetch(signal))()])
    if (signal.aborted) return
    underWay = undefined
    if (outcome.status === 'rejected') return show({ error: source.onFailure(outcome.reason, isSilent) ?? state.error, isLoading: false })

    // An answer asked for before a change may not know of it. It is good enough only where there is nothing else to show.
    const isOutdated = changes !== changesBefore
    if (isOutdated && state.data !== undefined) {
      show({ isLoading: false })
    } else {
      show({ data: outcome.value, error: undefined, isLoading: false })
      source.onLoaded(outcome.value)
    }
    if (isOutdated) void refresh()
  }

  async function start(isSilent: boolean) {
    if (isClosed) return
    if (!isSilent) show({ error: undefined, isLoading: true })
    // A trailing refresh can overtake a reload, whose failure somebody waits to see.
    underWay = request(!state.isLoading)
    await underWay
  }

  const refresh = oneAtATime(() => start(true))

  return {
    reload: () => start(false),
    async refresh(): Promise<void> {
      while (state.isLoading && underWay) await underWay
      await refresh()
    },
    change(next: (data: Data | undefined) => Data | undefined): void {
      if (isClosed) return
      changes += 1
      show({ data: next(state.data) })
    },
    close(): void {
      isClosed = true
      underWay = undefined
      latest?.abort()
    },
  }
}
