/*
 * Stands between callers that may send anything and the typed functions of the roadmap. Each
 * request first reads its arguments into usable values, then hands them to the data layer along
 * with the context. Changes also carry `by`, which is how an update or a decision shows who made
 * it.
 */
import type { PluginContext } from '~/foundation/plugins/context'
import { fieldsOf, idOf, numberOf, textOf } from '~/platform/bridge/json-fields'
import { recommendVisionItems } from '../briefing/recommend'
import { givenPriority, givenProgress, givenStatus } from '../data/given-values'
import { addVisionDecision, getVisionItem, listVisionItems, setVisionPriority, setVisionStatus, updateVisionProgress } from '../data/items'
import { listVisionProjects } from '../data/projects'

/**
 * An id that can't be read becomes an empty text, so the request goes on and ends like one for an
 * unknown item, with null, instead of throwing.
 */
const text = (given: unknown) => idOf(given) ?? ''

/**
 * What other programs may ask of the roadmap, in the name of the actor `by`. They send whatever they like.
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
    // The progress is checked while the arguments are put together, before the update starts, so a
    // refused value leaves the item as it was. Being `async`, the function turns that error into a
    // rejection.
    updateProgress: async (id: unknown, progress: unknown, note?: unknown, pr?: unknown) =>
      updateVisionProgress(ctx, text(id), givenProgress(progress), by, idOf(note), idOf(pr)),
    setStatus: async (id: unknown, status: unknown, note?: unknown) => setVisionStatus(ctx, text(id), givenStatus(status), by, idOf(note)),
    setPriority: async (id: unknown, priority: unknown) => setVisionPriority(ctx, text(id), givenPriority(priority), by),
    // Takes the actor before the text, unlike the other changes, where `by` follows the new value.
    addDecision: async (id: unknown, decision: unknown, ref?: unknown) => addVisionDecision(ctx, text(id), by, text(decision), idOf(ref)),
  }
}
