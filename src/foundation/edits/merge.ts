import { fieldsOf } from '~/platform/bridge/json-fields'
import { changedFields, isSame } from './changed-fields'

/*
 * For what can only be saved whole, as a list or a record: puts what was changed here into the newest state. `opened` is what
 * the form was loaded with, `edited` what it holds now. What others added, removed, changed or moved meanwhile stays; where
 * they touched the very same thing, what was done here holds.
 */

/** The newest record with what was changed here. A list among its fields is merged by its items, any other field is taken whole. */
export function mergeFields<Fields extends object>(opened: Fields, edited: Fields, newest: Fields): Fields {
  const newestFields = fieldsOf(newest)
  const openedFields = fieldsOf(opened)
  const changes = Object.entries(changedFields(opened, edited)).map(([key, value]) => {
    const [before, theirs] = [openedFields[key], newestFields[key]]
    const areLists = Array.isArray(before) && Array.isArray(value) && Array.isArray(theirs)
    return [key, areLists ? mergeList<unknown>(before, value, theirs) : value]
  })
  return Object.assign({ ...newest }, Object.fromEntries(changes))
}

const idOrContent = (item: unknown): unknown => fieldsOf(item).id ?? fieldsOf(item)._id ?? item

/** The newest list with what was added, removed, changed or moved here. `keyOf` tells items apart: by their id, or else by all they hold. */
export function mergeList<Item>(
  opened: readonly Item[],
  edited: readonly Item[],
  newest: readonly Item[],
  keyOf: (item: Item) => unknown = idOrContent,
): Item[] {
  const before = byKey(opened, keyOf)
  const mine = byKey(edited, keyOf)
  const theirs = byKey(newest, keyOf)
  const unmoved = keysInOrder([...before.keys()], [...mine.keys()])
  const merged = [...theirs.keys()].filter((key) => unmoved.has(key) || !before.has(key))
  let place = -1
  for (const [key, item] of mine) {
    if (!merged.includes(key)) {
      const wasRemovedThere = !theirs.has(key) && isSame(before.get(key), item)
      if (wasRemovedThere) continue
      merged.splice(place + 1, 0, key)
    }
    place = merged.indexOf(key)
  }
  return merged.flatMap((key) => mergeItem(before.get(key), mine.get(key), theirs.get(key)) ?? [])
}

function mergeItem<Item>(before: Item | undefined, mine: Item | undefined, theirs: Item | undefined): Item | undefined {
  if (mine === undefined || (theirs !== undefined && isSame(before, mine))) return theirs
  const areRecords = isRecord(before) && isRecord(mine) && isRecord(theirs)
  return areRecords ? mergeFields(before, mine, theirs) : mine
}

const isRecord = <Item>(item: Item): item is Item & object => typeof item === 'object' && item !== null

/** Items with the same key are told apart by their order. */
function byKey<Item>(items: readonly Item[], keyOf: (item: Item) => unknown): Map<string, Item> {
  const keyed = new Map<string, Item>()
  for (const item of items) {
    const key = JSON.stringify(keyOf(item))
    let copy = 0
    while (keyed.has(`${copy} ${key}`)) copy += 1
    keyed.set(`${copy} ${key}`, item)
  }
  return keyed
}

interface Run {
  length: number
  place: number
  keys: string[]
}

/** The most keys of `after` that stand in the same order in `before`; the others were moved or added. */
function keysInOrder(before: readonly string[], after: readonly string[]): Set<string> {
  const places = new Map(before.map((key, place) => [key, place]))
  const longest = (runs: readonly Run[]) => runs.reduce((best, run) => (run.length > best.length ? run : best), noRun)
  const runs: Run[] = []
  for (const key of after) {
    const place = places.get(key)
    if (place === undefined) continue
    const { length, keys } = longest(runs.filter((run) => run.place < place))
    runs.push({ length: length + 1, place, keys: [...keys, key] })
  }
  return new Set(longest(runs).keys)
}

const noRun: Run = { length: 0, place: -1, keys: [] }
