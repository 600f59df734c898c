import { useRef, useState } from 'react'
import { createTurns } from '~/foundation/async/pacing/in-turn'
import { changedFields } from '~/foundation/edits/changed-fields'
import type { PluginContext } from '~/foundation/plugins/context'
import { type ScheduleForm, saveSchedule, scheduleFormOf } from './editor/schedule-form'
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

  const drag = useNotifiedAction(
    ctx,
    async (node: GanttNode, start: string, end: string) => {
      const before = scheduleFormOf(node)
      await inTurn(() => saveSchedule(node, changedFields(before, { ...before, start, end })))
      ctx.notify(`일정 변경: ${start} ~ ${end}`, 'success')
    },
    { overlapping: true },
  )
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
