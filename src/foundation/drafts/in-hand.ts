/** What this window has in hand. Others know it by a lock, which the browser ends with the window, however that goes. */
const held = new Set<string>()
const lockOf = (name: string) => `parlora:${name}`
/** A page that is not served securely has none. */
const locks = (): LockManager | undefined => globalThis.navigator?.locks

/** To be called while this window works on what lies on the device under that name; the function that it returns ends that. */
export function holdInHand(name: string): () => void {
  let release = () => {}
  const isHeld = new Promise<void>((resolve) => {
    release = resolve
  })
  held.add(name)
  locks()
    ?.request(lockOf(name), () => isHeld)
    .catch(() => undefined)
  return () => {
    held.delete(name)
    release()
  }
}

/** Runs the task unless some window has this in hand. */
export async function unlessInHand<Result>(name: string, task: () => Promise<Result>): Promise<Result | undefined> {
  if (held.has(name)) return undefined
  const manager = locks()
  return manager ? manager.request(lockOf(name), { ifAvailable: true }, async (lock) => (lock ? task() : undefined)) : task()
}
