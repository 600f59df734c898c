const atATime = 2
/** While rows keep coming the list is being painted or scrolled, and most of them will be gone again. */
const restMs = 150

/** Runs a request for each row that asks, once the list is at rest. The returned function withdraws one that has not been sent. */
export function createRowQueue(request: (id: string) => Promise<void>): (id: string) => () => void {
  const waiting = new Set<{ id: string }>()
  const running = new Set<string>()
  let rest: ReturnType<typeof setTimeout> | undefined

  function sendMore(): void {
    if (rest !== undefined) return
    for (const row of waiting) {
      if (running.size >= atATime) return
      if (running.has(row.id)) continue
      waiting.delete(row)
      running.add(row.id)
      void request(row.id).finally(() => {
        running.delete(row.id)
        sendMore()
      })
    }
  }

  return (id) => {
    const row = { id }
    waiting.add(row)
    clearTimeout(rest)
    rest = setTimeout(() => {
      rest = undefined
      sendMore()
    }, restMs)
    return () => void waiting.delete(row)
  }
}
