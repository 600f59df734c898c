/** Whether two values hold the same. What is missing and what is undefined are alike. */
export const isSame = (one: unknown, other: unknown): boolean => JSON.stringify(one) === JSON.stringify(other)

/**
 * Only the fields that differ from those a form was opened with: what a save sends, so that it does not undo what somebody
 * else has changed meanwhile. A field that was taken away is undefined.
 */
export function changedFields<Fields extends object>(opened: Fields, edited: Fields): Partial<Fields> {
  const changed: Partial<Fields> = {}
  for (const key in { ...opened, ...edited }) if (!isSame(opened[key], edited[key])) changed[key] = edited[key]
  return changed
}
