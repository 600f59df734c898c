import { perWorld } from '../../../world/per-world'
import type { Proposal } from './records'

/** By code. */
export const proposalsOf = perWorld(async (world): Promise<Map<string, Proposal>> => (await import('./seed')).seedProposals(world))
