/** The named field of a server's answer; undefined when it has none. `Value` is the caller's word for the route. */
export function pickField<Value = unknown>(answer: unknown, field: string): Value | undefined {
  return typeof answer === 'object' && answer !== null ? Reflect.get(answer, field) : undefined
}

/** The list that an answer is or holds in the named field; empty when there is none. `Item` is the caller's word for the route. */
export function pickList<Item = unknown>(answer: unknown, field: string): Item[] {
  const list = Array.isArray(answer) ? answer : pickField(answer, field)
  return Array.isArray(list) ? list : []
}

/** The record that an answer holds in the named field, or else is itself. `Item` is the caller's word for the route. */
export function pickRecord<Item = unknown>(answer: unknown, field: string): Item {
  const record = typeof answer === 'object' && answer !== null ? Reflect.get(answer, field) : undefined
  return record ?? answer
}
