/** Looks up a key that somebody else chose, such as a user tag or a slug: "constructor" must not find what every object inherits. */
export const entryOf = <Value>(map: Readonly<Record<string, Value>> | undefined, key: string): Value | undefined =>
  map && Object.hasOwn(map, key) ? map[key] : undefined
