/*
 * The host collects commands for the agents of all windows at once, so that only the last one to stop may end it. Each holds
 * a share of one lock while it runs.
 */

const lockName = 'parlora:vision:file-agent'

/** Missing outside secure pages: there each window is left to itself. */
const windowLocks = (): LockManager | undefined => globalThis.navigator?.locks

/** Waits while another window ends the collecting. The returned function gives the share back. */
export async function shareCollecting(): Promise<() => Promise<void>> {
  const locks = windowLocks()
  if (!locks) return async () => undefined
  return new Promise((resolve, reject) => {
    const shared: Promise<void> = locks.request(lockName, { mode: 'shared' }, () => {
      return new Promise<void>((release) => {
        resolve(() => {
          release()
          return shared
        })
      })
    })
    shared.catch(reject)
  })
}

export async function endCollecting(end: () => Promise<unknown>): Promise<void> {
  const locks = windowLocks()
  if (locks) await locks.request(lockName, { ifAvailable: true }, async (lock) => void (lock && (await end())))
  else await end()
}
