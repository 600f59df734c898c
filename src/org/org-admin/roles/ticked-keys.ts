/** Keys keep the order in which they were ticked; those that no box stands for stay as they are. */
export const withKeyToggled = (keys: readonly string[], key: string): string[] =>
  keys.includes(key) ? keys.filter((other) => other !== key) : [...keys, key]
