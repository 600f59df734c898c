/** What a window asks of the host's process: a member by its path in `api`. */
export interface Call {
  id: number
  member: string
  args: unknown[]
}

/** What the process tells a window: what became of a call, or that something happened. */
export type Told = { id: number; result?: unknown } | { id: number; failure: string } | { event: string; payload?: unknown }
