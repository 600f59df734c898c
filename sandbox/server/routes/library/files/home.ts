/*
 * Gives a world its library, loading the seed on demand.
 */
import { perWorld } from '../../../world/per-world'

export const libraryOf = perWorld(async (world) => (await import('./seed')).seedLibrary(world))
