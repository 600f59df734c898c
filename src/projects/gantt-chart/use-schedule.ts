import { useRef, useState } from 'react'
import { createTurns } from '~/foundation/async/pacing/in-turn'
import type { PluginContext } from '~/foundation/plugins/context'
import { newestSchedule, type ScheduleForm, saveSchedule, scheduleFormOf } from './editor/schedule-form'
import { periodText } from './editor/share-node'
import type { GanttNode } from './records'
import { useNotifiedAction } from './use-notified-action'

interface Screen {
  /** Shows the change at once. */
  show(id: string, changes: Partial<ScheduleForm>): void
  reload(): unknown
}

/** Changes of an item's dates, by a drag or in its editor: one after the other, so that the last one holds. */
export function useSchedule(ctx: PluginContext, { show, reload }: Screen) {
  const [inTurn] = useState(createTurns)
  const drags = useRef(0)

  async function save(node: GanttNode, changes: Partial<ScheduleForm>): Promise<void> {
    await inTurn(() => saveSchedule(node, changes))
    show(node.id, changes)
  }

  /** Moves nothing where somebody else has set other dates since: what was dropped came from an old picture. */
  async function saveDrag(node: GanttNode, start: string, end: string): Promise<void> {
    const before = scheduleFormOf(node)
    const newest = await newestSchedule(node).catch(() => before)
    if (newest.start === before.start && newest.end === before.end) {
      await saveSchedule(node, { start, end })
      ctx.notify(`일정 변경: ${start} ~ ${end}`, 'success')
    } else {
      show(node.id, { start: newest.start, end: newest.end })
      ctx.notify(`그사이 일정이 바뀌어 옮기지 않았습니다. 지금 일정: ${periodText(newest)}`, 'warn')
    }
  }
  const drag = useNotifiedAction(ctx, (...dropped: Parameters<typeof saveDrag>) => inTurn(() => saveDrag(...dropped)), {
    overlapping: true,
  })
  /** The bar stays where it was dropped; the load that follows the last drag has the last word. */
  function reschedule(node: GanttNode, start: string, end: string): void {
    if (start === node.start && end === node.end) return
    show(node.id, { start, end })
    const count = ++drags.current
    void drag.run(node, start, end).then(() => {
      if (count === drags.current) reload()
    })
  }
  return { save, reschedule }
}
