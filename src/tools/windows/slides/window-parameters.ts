import { clamp } from '~/foundation/geometry/clamp'

/** What a window was opened for stands after the first "?" of its hash. */
export const readHashParams = (hash: string) => new URLSearchParams(hash.slice(hash.indexOf('?') + 1 || hash.length))

/** The place of the slide to begin with, from its number as the window's address has it; the first for nonsense. */
export function startPlace(number: string | null, slides: number): number {
  return clamp(Math.floor(Number(number)) - 1 || 0, 0, Math.max(0, slides - 1))
}
