/** Draws numbers from 0 up to, but without, 1. */
export type Random = () => number

/** The same seed gives the same numbers (Mulberry32). */
export function seededRandom(seed: number): Random {
  let state = seed | 0
  return () => {
    state = (state + 1831565813) | 0
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32
  }
}

export const newSeed = (): number => Math.floor(Math.random() * 1_000_000_000) || 1
