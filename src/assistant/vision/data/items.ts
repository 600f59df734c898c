import { clamp } from '~/foundation/geometry/clamp'
import type { PluginContext } from '~/foundation/plugins/context'
import { nowIso, rowToVisionItem, type VisionItem, type VisionUpdate } from './records'
import { inTurn, writeItem } from './rows'
import type { VisionPriority, VisionStatus } from './vocabulary'

interface VisionItemFilter {
  project_id?: string
  priority?: string
  status?: string
}

const filterFields = ['project_id', 'priority', 'status'] as const

/** By the text of the priority, not its rank; within it in the manual order, then the oldest first. */
export async function listVisionItems({ storage }: PluginContext, filter: VisionItemFilter = {}): Promise<VisionItem[]> {
  const given = filterFields.filter((field) => filter[field])
  const where = given.length ? ` WHERE ${given.map((field) => `${field} = ?`).join(' AND ')}` : ''
  const rows = await storage.sql.query(
    `SELECT * FROM vision_items${where} ORDER BY priority, sort_order, created_at`,
    given.map((field) => filter[field]),
  )
  return rows.map(rowToVisionItem)
}

export async function getVisionItem({ storage }: PluginContext, id: string): Promise<VisionItem | null> {
  const [row] = await storage.sql.query('SELECT * FROM vision_items WHERE id = ? LIMIT 1', [id])
  return row ? rowToVisionItem(row) : null
}

/** For a new item. One that exists is replaced whole, but for the time of its creation: what changes it has its own operation. */
export const saveVisionItem = (ctx: PluginContext, item: VisionItem): Promise<void> => inTurn(() => writeItem(ctx, item))

/** Leaves the items alone that exist, with all that has happened to them. Gives the number written. */
export const addMissingVisionItems = (ctx: PluginContext, items: readonly VisionItem[]): Promise<number> =>
  inTurn(async () => {
    const present = new Set((await listVisionItems(ctx)).map(({ id }) => id))
    const missing = items.filter(({ id }) => !present.has(id))
    for (const item of missing) await writeItem(ctx, item)
    return missing.length
  })

/** Puts the items of no project into this one. */
export const adoptVisionItems = ({ storage }: PluginContext, projectId: string): Promise<void> =>
  inTurn(async () => {
    await storage.sql.run("UPDATE vision_items SET project_id = ? WHERE project_id IS NULL OR project_id = ''", [projectId])
  })

/** Writes what `change` makes of the item as it stands now. Null for an item that does not exist. */
async function changeItem(
  ctx: PluginContext,
  id: string,
  change: (item: VisionItem, now: string) => VisionItem,
): Promise<VisionItem | null> {
  const item = await getVisionItem(ctx, id)
  if (!item) return null
  const changed = change(item, nowIso())
  if (changed !== item) await writeItem(ctx, changed)
  return changed
}

const withUpdate = (item: VisionItem, update: VisionUpdate): VisionItem => ({
  ...item,
  updated_at: update.at,
  updates: [...item.updates, update],
})

function statusAtProgress(status: VisionStatus, progress: number): VisionStatus {
  if (progress === 100) return 'done'
  return progress > 0 && status === 'todo' ? 'in_progress' : status
}

/** Progress starts an item and completes it, but never takes its status back. */
export const updateVisionProgress = (
  ctx: PluginContext,
  id: string,
  progress: number,
  by: string,
  note?: string,
  pr?: string,
): Promise<VisionItem | null> =>
  inTurn(() =>
    changeItem(ctx, id, (item, at) => {
      const reached = clamp(Math.round(progress), 0, 100)
      const delta = note || `progress ${item.progress} → ${reached}`
      return {
        ...withUpdate(item, { at, by, delta, progress: reached, ...(pr && { pr }) }),
        progress: reached,
        status: statusAtProgress(item.status, reached),
        completed_at: reached === 100 ? (item.completed_at ?? at) : undefined,
        pr_links: pr && !item.pr_links.includes(pr) ? [...item.pr_links, pr] : item.pr_links,
      }
    }),
  )

const changeStatus = (ctx: PluginContext, id: string, status: VisionStatus, by: string, note?: string) =>
  changeItem(ctx, id, (item, at) => {
    const changed = { ...withUpdate(item, { at, by, delta: note || `status → ${status}` }), status }
    return status === 'done' ? { ...changed, progress: 100, completed_at: item.completed_at ?? at } : changed
  })

/** The trail tells of it also when the item had that status before. */
export const setVisionStatus = (
  ctx: PluginContext,
  id: string,
  status: VisionStatus,
  by: string,
  note?: string,
): Promise<VisionItem | null> => inTurn(() => changeStatus(ctx, id, status, by, note))

export const setVisionPriority = (ctx: PluginContext, id: string, priority: VisionPriority, by: string): Promise<VisionItem | null> =>
  inTurn(() =>
    changeItem(ctx, id, (item, at) =>
      item.priority === priority ? item : { ...withUpdate(item, { at, by, delta: `우선순위 ${item.priority} → ${priority}` }), priority },
    ),
  )

export const addVisionDecision = (ctx: PluginContext, id: string, by: string, text: string, ref?: string): Promise<VisionItem | null> =>
  inTurn(() =>
    changeItem(ctx, id, (item, at) => ({
      ...item,
      updated_at: at,
      decisions: [...item.decisions, { at, by, text, ...(ref && { ref }) }],
    })),
  )

/** Gives the number of items that were in another project before. */
export const moveVisionItems = (ctx: PluginContext, ids: readonly string[], projectId: string): Promise<number> =>
  inTurn(async () => {
    let moved = 0
    for (const id of ids) {
      await changeItem(ctx, id, (item, at) => {
        if (item.project_id === projectId) return item
        moved++
        return { ...item, project_id: projectId, updated_at: at }
      })
    }
    return moved
  })

/** Gives the number of items found, also of those that had the status before. */
export const bulkSetVisionStatus = (ctx: PluginContext, ids: readonly string[], status: VisionStatus, by: string): Promise<number> =>
  inTurn(async () => {
    let found = 0
    for (const id of ids) if (await changeStatus(ctx, id, status, by, `bulk → ${status}`)) found++
    return found
  })

export const reorderVisionItems = ({ storage }: PluginContext, ids: readonly string[]): Promise<void> =>
  inTurn(async () => {
    const now = nowIso()
    for (const [place, id] of ids.entries()) {
      await storage.sql.run('UPDATE vision_items SET sort_order = ?, updated_at = ? WHERE id = ?', [place, now, id])
    }
  })

const removeItem = ({ storage }: PluginContext, id: string) => storage.sql.run('DELETE FROM vision_items WHERE id = ?', [id])

export const deleteVisionItem = (ctx: PluginContext, id: string): Promise<void> =>
  inTurn(async () => {
    await removeItem(ctx, id)
  })

/** Gives the number of ids, whether or not they named an item. */
export const bulkDeleteVisionItems = (ctx: PluginContext, ids: readonly string[]): Promise<number> =>
  inTurn(async () => {
    for (const id of ids) await removeItem(ctx, id)
    return ids.length
  })
