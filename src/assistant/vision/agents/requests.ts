import type { PluginContext } from '~/foundation/plugins/context'
import { fieldsOf, idOf, numberOf, oneOf, textOf } from '~/platform/bridge/json-fields'
import { recommendVisionItems } from '../briefing/recommend'
import { addVisionDecision, getVisionItem, listVisionItems, setVisionPriority, setVisionStatus, updateVisionProgress } from '../data/items'
import { listVisionProjects } from '../data/projects'
import { visionPriorities, visionStatuses } from '../data/vocabulary'

function chosen<const Choice extends string>(name: string, choices: readonly Choice[], given: unknown): Choice {
  const choice = oneOf(choices)(given)
  if (!choice) throw new Error(`${name} must be one of ${choices.join(', ')}, not ${JSON.stringify(given)}`)
  return choice
}

/** The number may come as text, as command lines send it. */
function progressFrom(given: unknown): number {
  const progress = numberOf(typeof given === 'string' && given.trim() ? Number(given) : given)
  if (progress === undefined) throw new Error(`progress must be a number, not ${JSON.stringify(given)}`)
  return progress
}

const text = (given: unknown) => idOf(given) ?? ''

/**
 * What other programs may ask of the roadmap, in the name of the actor `by`. They send whatever they like: a status,
 * priority or progress that makes no sense is refused, and the item stays as it was.
 */
export function agentRequests(ctx: PluginContext, by: string) {
  return {
    async next(options?: unknown) {
      const { project_id, limit } = fieldsOf(options)
      return recommendVisionItems({ items: await listVisionItems(ctx), projectId: textOf(project_id) }, numberOf(limit))
    },
    async listItems(filter?: unknown) {
      const { project_id, priority, status } = fieldsOf(filter)
      return listVisionItems(ctx, { project_id: textOf(project_id), priority: textOf(priority), status: textOf(status) })
    },
    getItem: async (id: unknown) => getVisionItem(ctx, text(id)),
    listProjects: async () => listVisionProjects(ctx),
    updateProgress: async (id: unknown, progress: unknown, note?: unknown, pr?: unknown) =>
      updateVisionProgress(ctx, text(id), progressFrom(progress), by, idOf(note), idOf(pr)),
    setStatus: async (id: unknown, status: unknown, note?: unknown) =>
      setVisionStatus(ctx, text(id), chosen('status', visionStatuses, status), by, idOf(note)),
    setPriority: async (id: unknown, priority: unknown) =>
      setVisionPriority(ctx, text(id), chosen('priority', visionPriorities, priority), by),
    addDecision: async (id: unknown, decision: unknown, ref?: unknown) => addVisionDecision(ctx, text(id), by, text(decision), idOf(ref)),
  }
}
