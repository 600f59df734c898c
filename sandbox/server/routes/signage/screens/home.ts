/*
 * Seeds a world's signage records, loading the seed module only when needed.
 */
import { perWorld } from '../../../world/per-world'

export const signageOf = perWorld(async (world) => (await import('./seed')).seedSignage(world))
