/**
 * For lists in which two may have one name, such as colleagues or channels. Answers with the key of an item whose name another
 * key of the list has, too, and else with nothing. The item itself need not be in the list.
 */
export function tellApart<Item>(items: readonly Item[], nameOf: (item: Item) => string, keyOf: (item: Item) => string) {
  /** The key of each name; null where several have it. */
  const keys = new Map<string, string | null>()
  for (const item of items) {
    const name = nameOf(item)
    const key = keyOf(item)
    keys.set(name, keys.has(name) && keys.get(name) !== key ? null : key)
  }
  return (item: Item): string => {
    const name = nameOf(item)
    const key = keyOf(item)
    return keys.has(name) && keys.get(name) !== key ? key : ''
  }
}

interface Channel {
  slug: string
  name: string
  archived?: boolean
}

/** As `tellApart`, for channels and what stands for one. An archived one leaves its name to those that go on. */
export const tellChannelsApart = (channels: readonly Channel[]): ((channel: Channel) => string) =>
  tellApart(
    channels.filter(({ archived }) => !archived),
    ({ name }) => name,
    ({ slug }) => slug,
  )

/** "디자인 (design-a)" for a name that has needed its key, and the name alone for all others. */
export const withKey = (name: string, key: string): string => (key ? `${name} (${key})` : name)
