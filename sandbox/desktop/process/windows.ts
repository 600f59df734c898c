import type { Call, Told } from '../wire'

/** The other end of the line to a window. */
export interface WindowLink {
  send(text: string): void
  close(): void
  on(event: 'message', listener: (data: unknown) => void): unknown
  on(event: 'close', listener: () => void): unknown
}

/** One page of the client, whatever it shows. */
export interface HostWindow {
  /** What it was opened for, as in its address: "#toast-stack". Some windows have only a query. */
  hash: string
  query: URLSearchParams
  isMain: boolean
  /** Whose coming and going it shows. */
  watched: Set<string>
  tell(event: string, payload?: unknown): void
}

/** Members of `api`, and namespaces with more of them. `this` is the window that calls. */
export type Members = { [name: string]: Members | ((this: HostWindow, ...args: never[]) => unknown) }

/** What the process answers of a namespace; the subscriptions are the page's. */
export type Answered<Namespace> = {
  [Name in keyof Namespace as Name extends `on${Capitalize<string>}` ? never : Name]: Namespace[Name]
}

export type Windows = ReturnType<typeof createWindows>

/** What the main window's own address may ask for; any other query makes a window of another kind. */
const mainWindowQueries = ['display', 'signage', 'login']

/** Stands between a window's call and its member. */
type Intercept = (call: Call, queryAndHash: string, carryOut: () => unknown) => unknown

/** The open windows of an installation. */
export function createWindows(log: (line: string) => void, intercept: Intercept = (_call, _window, carryOut) => carryOut()) {
  const windows = new Map<HostWindow, WindowLink>()
  const closeListeners: ((window: HostWindow) => void)[] = []

  return {
    all: (): readonly HostWindow[] => [...windows.keys()],
    main: () => [...windows.keys()].findLast((window) => window.isMain),
    tell(event: string, payload?: unknown, except?: HostWindow): void {
      for (const window of windows.keys()) if (window !== except) window.tell(event, payload)
    },
    onClose: (listener: (window: HostWindow) => void) => void closeListeners.push(listener),

    /** The windows come back by themselves when there is a process again. */
    end(): void {
      for (const link of windows.values()) link.close()
    },

    /** Serves the window at the other end until it closes. */
    open(link: WindowLink, queryAndHash: string, members: Members): HostWindow {
      const send = (told: Told) => link.send(JSON.stringify(told, plainNumbers))
      const { hash, searchParams: query } = new URL(queryAndHash, 'http://window/')
      const isMain = !hash && [...query.keys()].every((name) => mainWindowQueries.includes(name))
      const window: HostWindow = { hash, query, isMain, watched: new Set(), tell: (event, payload) => send({ event, payload }) }
      windows.set(window, link)
      link.on('message', async (data) => {
        const call: Call = JSON.parse(String(data))
        const { id, member, args } = call
        try {
          send({ id, result: await intercept(call, queryAndHash, () => Reflect.apply(findMember(members, member), window, args)) })
        } catch (failure) {
          log(`${member}: ${failure}`)
          send({ id, failure: failure instanceof Error ? failure.message : String(failure) })
        }
      })
      link.on('close', () => {
        windows.delete(window)
        for (const listener of closeListeners) listener(window)
      })
      return window
    },
  }
}

/** Databases give large numbers in a form that JSON lacks. */
const plainNumbers = (_name: string, value: unknown) => (typeof value === 'bigint' ? Number(value) : value)

function findMember(members: Members, path: string) {
  let found: Members[string] | undefined = members
  for (const step of path.split('.')) found = typeof found === 'object' && Object.hasOwn(found, step) ? found[step] : undefined
  if (typeof found !== 'function') throw new Error(`This host has no "${path}".`)
  return found
}
