import type { PluginContext } from '~/foundation/plugins/context'
import { nowIso, rowToVisionProject, type VisionProject } from './records'
import { inTurn, writeProject } from './rows'

/** The active ones before the archived, each from the oldest to the newest. */
export async function listVisionProjects({ storage }: PluginContext): Promise<VisionProject[]> {
  return (await storage.sql.query('SELECT * FROM vision_projects ORDER BY archived, created_at')).map(rowToVisionProject)
}

/** A project that exists keeps the time of its creation. */
export const saveVisionProject = (ctx: PluginContext, project: VisionProject): Promise<void> => inTurn(() => writeProject(ctx, project))

/** Lays the changes over the project as it stands now, which another window may have changed or deleted. */
export const changeVisionProject = (ctx: PluginContext, id: string, changes: Partial<VisionProject>): Promise<void> =>
  inTurn(async () => {
    const project = (await listVisionProjects(ctx)).find((stored) => stored.id === id)
    if (!project) throw new Error('이미 삭제된 프로젝트입니다')
    await writeProject(ctx, { ...project, ...changes, updated_at: nowIso() })
  })

/** Its items go with it. */
export const deleteVisionProject = ({ storage }: PluginContext, id: string): Promise<void> =>
  inTurn(async () => {
    await storage.sql.run('DELETE FROM vision_items WHERE project_id = ?', [id])
    await storage.sql.run('DELETE FROM vision_projects WHERE id = ?', [id])
  })
