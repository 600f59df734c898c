/** Chance that falls the same way every time: the company must be the same after each start. */
export interface Dice {
  /** From 0 up to, but without, 1. */
  roll(): number
  /** A whole number, both ends included. */
  between(low: number, high: number): number
  chance(probability: number): boolean
  pick<T>(list: readonly T[]): T
  shuffle<T>(list: readonly T[]): T[]
}

export function createDice(seed: string): Dice {
  let state = 2166136261
  for (const char of seed) state = Math.imul(state ^ (char.codePointAt(0) ?? 0), 16777619)

  function roll(): number {
    state = (state + 0x6d2b79f5) | 0
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4294967296
  }

  function between(low: number, high: number): number {
    return low + Math.floor(roll() * (high - low + 1))
  }

  return {
    roll,
    between,
    chance: (probability) => roll() < probability,
    pick(list) {
      const picked = list[between(0, list.length - 1)]
      if (picked === undefined) throw new Error('Nothing to pick from')
      return picked
    },
    shuffle(list) {
      return list
        .map((entry) => ({ entry, place: roll() }))
        .sort((a, b) => a.place - b.place)
        .map(({ entry }) => entry)
    },
  }
}
