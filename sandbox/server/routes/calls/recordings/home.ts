import { perWorld } from '../../../world/per-world'

/** By id. */
export const recordingsOf = perWorld(async (world) => (await import('./seed')).seedRecordings(world))
