/** Ends the wait for the lead, or the lead itself. */
let resign: AbortController | undefined

/** Calls `lead` as soon as no other window of the user leads. The lead lasts until it is released or the window is gone. */
export async function acquireWsLeadership(user: string, lead: () => void): Promise<void> {
  resign = new AbortController()
  const { signal } = resign
  let leading = false
  try {
    await navigator.locks.request(`parlora:ws:leader:${user}`, { mode: 'exclusive', signal }, async () => {
      // The lock may have been granted in the same moment in which it was no longer wanted.
      if (signal.aborted) return
      leading = true
      lead()
      await new Promise((resolve) => signal.addEventListener('abort', resolve))
    })
  } catch {
    // A browser that refuses locks leaves each window to itself.
    if (!leading && !signal.aborted) lead()
  }
}

export function releaseWsLeadership(): void {
  resign?.abort()
}
