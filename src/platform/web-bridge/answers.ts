/** The named field of a server's answer; undefined when it has none. */
export function fieldOf(answer: unknown, field: string): unknown {
  return typeof answer === 'object' && answer !== null ? Reflect.get(answer, field) : undefined
}

/** The list that an answer is or holds in the named field; empty when there is none. `Item` is the caller's word for the route. */
export function pickList<Item = unknown>(answer: unknown, field: string): Item[] {
  const list = Array.isArray(answer) ? answer : fieldOf(answer, field)
  return Array.isArray(list) ? list : []
}
