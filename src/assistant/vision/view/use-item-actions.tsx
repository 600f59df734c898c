/*
 * Turns what the user does with vision items into writes, all through one shared runner, so that
 * whatever throws along the way ends in the same log line and error toast. A change writes through
 * the data functions first, then awaits refresh to read the roadmap again, and only after that
 * touches the selection or the ticks. The order matters: a rejected write leaves the rest undone,
 * so selection and ticks survive it. Creation, progress, status and decisions of a single item go
 * on to tell; moves, priorities, ordering, deletions and the changes to ticked items end without
 * it.
 */
import { useAction } from '~/foundation/async/use-action'
import { askConfirmation, askText } from '~/foundation/kit/dialogs/prompts'
import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'
import { publishVisionChange, type VisionChange } from '../briefing/change-post'
import {
  addVisionDecision,
  bulkDeleteVisionItems,
  bulkSetVisionStatus,
  deleteVisionItem,
  moveVisionItems,
  reorderVisionItems,
  saveVisionItem,
  setVisionPriority,
  setVisionStatus,
  updateVisionProgress,
} from '../data/items'
import { nowIso, type VisionItem } from '../data/records'
import { priorityLabels, statusLabels, type VisionPriority, type VisionStatus } from '../data/vocabulary'
import type { Roadmap } from './use-roadmap'

/** Who the trail names for what is changed in this view. */
const actor = 'me'

/**
 * The time in milliseconds, written in base 36: at 1700000000000 the prefix M gives M-loyw3v28.
 * Ids differ as long as the calls fall in different milliseconds.
 */
const newId = (prefix: string) => `${prefix}-${Date.now().toString(36)}`

/** What the user does with items. Each change is saved, shown, and then told to the roadmap's readers. */
export function useItemActions(ctx: PluginContext, roadmap: Roadmap) {
  // These are the values of the render that built the actions. An action that waits for a dialog
  // goes on with the project and the ticks it began with, so what is deleted is what the dialog
  // counted.
  const { project, projects, items, ticked, refresh, select, clearTicks } = roadmap
  // The action takes the work itself as its argument, so one hook serves all the methods below and
  // they share one failure handler.
  const { run } = useAction((work: () => Promise<void>) => work(), {
    overlapping: true,
    onFailure: (failure) => {
      ctx.log.error('vision: change failed', errorMessage(failure))
      ctx.notify(`저장 실패: ${errorMessage(failure)}`, 'error')
    },
  })
  // The project is looked up by the item's own project_id, not taken from the open one. It is
  // undefined when the projects last read don't have it.
  const tell = (item: VisionItem, change: VisionChange) =>
    publishVisionChange(
      ctx,
      item,
      change,
      projects.find(({ id }) => id === item.project_id),
    )

  return {
    create: () =>
      run(async () => {
        // Checked before the title is asked for, so that nobody types one that has nowhere to go.
        if (!project) return void ctx.notify('먼저 프로젝트를 선택하세요.', 'warn')
        const title = await askText({ title: '새 항목 제목' })
        // An empty title ends here too, with nothing saved and no toast.
        if (!title) return
        const now = nowIso()
        const item: VisionItem = {
          id: newId('M'),
          project_id: project.id,
          source: 'manual',
          title,
          category: '직접 추가',
          priority: 'quarter',
          status: 'todo',
          progress: 0,
          dependencies: [],
          decisions: [],
          updates: [],
          pr_links: [],
          created_at: now,
          updated_at: now,
        }
        await saveVisionItem(ctx, item)
        // Read again before selecting, so that the new id is among the items when the view looks
        // for it.
        await refresh()
        select(item.id)
        await tell(item, { kind: 'created' })
      }),

    setProgress: (item: VisionItem, progress: number) =>
      run(async () => {
        const saved = await updateVisionProgress(ctx, item.id, progress, actor)
        await refresh()
        // Comes after the refresh, so that an item which is gone also leaves the screen. There is
        // just nothing to tell about it.
        if (!saved) return
        // The old value is the one the caller was showing. The new one is read from the saved
        // record, not from the argument, so readers hear what was stored.
        await tell(saved, { kind: 'progress', from: item.progress, to: saved.progress })
        // Saving progress can finish an item. One that was in progress and comes back as done is
        // told twice, as progress and as done; one that was done before gives only the progress
        // message.
        if (item.status !== 'done' && saved.status === 'done') await tell(saved, { kind: 'done' })
      }),

    setStatus: (item: VisionItem, status: VisionStatus) =>
      run(async () => {
        const saved = await setVisionStatus(ctx, item.id, status, actor)
        await refresh()
        // Choosing the status the item already has is written again but not told.
        if (saved && item.status !== status) await tell(saved, { kind: 'status', from: item.status, to: status })
      }),

    /** Answers whether the decision was saved. With a reference it was taken from a message. */
    addDecision: (item: VisionItem, text: string, ref?: string) =>
      run(async () => {
        const saved = await addVisionDecision(ctx, item.id, actor, text, ref)
        // In another window, or by an agent. What was typed stays.
        if (!saved) throw new Error('이미 삭제된 항목입니다')
        await refresh()
        if (ref) ctx.notify(`결정 추가됨 — [${item.id}]`, 'success')
        await tell(saved, { kind: 'decision', text })
      }),

    move: (item: VisionItem, projectId: string) =>
      run(async () => {
        // Moving an item to the project it is in does nothing: no write, no toast, and the
        // selection stays.
        if (item.project_id === projectId) return
        await moveVisionItems(ctx, [item.id], projectId)
        await refresh()
        // The item no longer belongs to the open project, so it can't stay open there.
        select(undefined)
        ctx.notify('항목을 다른 프로젝트로 이동했습니다.', 'success')
      }),

    remove: ({ id, title }: VisionItem) =>
      run(async () => {
        const isSure = await askConfirmation({
          title: '항목 삭제',
          description: (
            <>
              <b>
                [{id}] {title}
              </b>{' '}
              을 삭제합니다.
              <br />
              결정 이력 / 진행 이력 모두 사라집니다.
            </>
          ),
          confirmLabel: '삭제',
          variant: 'danger',
        })
        if (!isSure) return
        await deleteVisionItem(ctx, id)
        await refresh()
        select(undefined)
        ctx.notify(`[${id}] 삭제됨`, 'info')
      }),

    setPriority: (id: string, priority: VisionPriority) =>
      run(async () => {
        // Only an id is given, so the present priority comes from the items last read. An id that
        // is not among them compares as undefined, and the write goes ahead.
        if (items.find((item) => item.id === id)?.priority === priority) return
        await setVisionPriority(ctx, id, priority, actor)
        await refresh()
        ctx.notify(`[${id}] 우선순위 → ${priorityLabels[priority]}`, 'success')
      }),

    reorder: (ids: string[]) =>
      run(async () => {
        await reorderVisionItems(ctx, ids)
        await refresh()
      }),

    moveTicked: (projectId: string) =>
      run(async () => {
        const moved = await moveVisionItems(ctx, ticked, projectId)
        await refresh()
        // Reached only when the move went through. After a failure the ticks are still there for
        // another try.
        clearTicks()
        ctx.notify(`${moved}개 항목 이동`, 'success')
      }),

    setStatusOfTicked: (status: VisionStatus) =>
      run(async () => {
        await bulkSetVisionStatus(ctx, ticked, status, actor)
        await refresh()
        clearTicks()
        // The count still holds after clearTicks, since ticked here is the list this action began
        // with.
        ctx.notify(`${ticked.length}개 항목 상태 → ${statusLabels[status]}`, 'success')
      }),

    removeTicked: () =>
      run(async () => {
        const isSure = await askConfirmation({
          title: '일괄 삭제',
          description: (
            <>
              선택된 <b>{ticked.length}</b>개 항목을 영구 삭제합니다.
              <br />
              결정 이력 / 진행 이력 모두 사라집니다.
            </>
          ),
          confirmLabel: '삭제',
          variant: 'danger',
        })
        if (!isSure) return
        const removed = await bulkDeleteVisionItems(ctx, ticked)
        await refresh()
        clearTicks()
        // The open item may be among the deleted ones, so whatever is open is closed.
        select(undefined)
        ctx.notify(`${removed}개 항목 삭제됨`, 'info')
      }),
  }
}
