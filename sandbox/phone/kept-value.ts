/** What the phone still knows after it was switched off and on, by a name of its own. */
export function keptValue<Value>(name: string, initial: Value) {
  const key = `sandbox-phone:${name}`
  const stored = localStorage.getItem(key)
  let value: Value = stored === null ? initial : JSON.parse(stored)
  return {
    get: () => value,
    set(next: Value): void {
      value = next
      localStorage.setItem(key, JSON.stringify(next))
    },
  }
}
