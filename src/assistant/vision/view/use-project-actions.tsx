/*
 * Saves, archives and deletes vision projects for the editor. Archiving and deleting go through a
 * runner that logs and shows failures, while save stays outside it so that its rejection reaches
 * the form. Each path writes first and reads the roadmap again after that; another project is
 * opened only once the lists are fresh.
 */
import { useAction } from '~/foundation/async/use-action'
import { changedFields } from '~/foundation/edits/changed-fields'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'
import { changeVisionProject, deleteVisionProject, saveVisionProject } from '../data/projects'
import { nowIso, type VisionProject } from '../data/records'
import type { ProjectForm } from '../projects/ProjectEditModal'
import { countByProject } from '../projects/project-counts'
import type { Roadmap } from './use-roadmap'

/** What the project editor does. `closeEditor` is called when its project is gone. */
export function useProjectActions(ctx: PluginContext, roadmap: Roadmap, closeEditor: () => void) {
  const { projects, items, project: current, refresh, openProject } = roadmap
  const { run } = useAction((work: () => Promise<void>) => work(), {
    overlapping: true,
    onFailure: (failure) => {
      ctx.log.error('vision: project change failed', errorMessage(failure))
      ctx.notify(`저장 실패: ${errorMessage(failure)}`, 'error')
    },
  })

  return {
    /** A new project without an `edited` one. Rejects when it can't be saved, and the editor stays open. */
    async save(edited: VisionProject | undefined, { name, color, description, publish_channel }: ProjectForm) {
      // Emptied text fields become undefined, so a cleared description is kept as no description
      // and not as an empty string.
      const fields = { name, color, description: description || undefined, publish_channel: publish_channel || undefined }
      if (edited) {
        // Laying the fields over the edited project gives both sides the same keys. A description
        // emptied in the form then shows up as a change from the old text to undefined.
        await changeVisionProject(ctx, edited.id, changedFields<Partial<VisionProject>>(edited, { ...edited, ...fields }))
        await refresh()
        return void ctx.notify('프로젝트 저장됨', 'success')
      }
      const now = nowIso()
      const id = `p-${Date.now().toString(36)}`
      await saveVisionProject(ctx, { ...fields, id, archived: false, created_at: now, updated_at: now })
      await refresh()
      // After the refresh, because the roadmap finds the open project by looking for its id in the
      // list it has read.
      openProject(id)
      ctx.notify(`프로젝트 "${name}" 생성됨`, 'success')
    },

    toggleArchived: (project: VisionProject) =>
      run(async () => {
        const archived = !project.archived
        await changeVisionProject(ctx, project.id, { archived })
        await refresh()
        // This list dates from before the change and still has the project as not archived, hence
        // the check of its id.
        const next = projects.find((other) => !other.archived && other.id !== project.id)
        // Only archiving the open project leads elsewhere. If no other unarchived project exists,
        // it stays open.
        if (archived && next && project.id === current?.id) openProject(next.id)
        ctx.notify(archived ? '프로젝트 보관됨' : '보관 해제됨', 'info')
      }),

    remove: ({ id, name }: VisionProject) =>
      run(async () => {
        const isSure = await askConfirmation({
          title: '프로젝트 삭제',
          description: (
            <>
              <b>{name}</b> 와 해당 프로젝트의 모든 항목 ({countByProject(items)[id]?.total ?? 0}개) 이 영구 삭제됩니다.
              <br />이 작업은 되돌릴 수 없습니다.
            </>
          ),
          confirmLabel: '삭제',
          variant: 'danger',
        })
        if (!isSure) return
        await deleteVisionProject(ctx, id)
        // Skipped when the deletion throws, so the editor is then still there. No project is
        // opened here: the roadmap picks one itself when a load no longer has the open one.
        closeEditor()
        await refresh()
        ctx.notify('프로젝트 삭제됨', 'info')
      }),
  }
}
