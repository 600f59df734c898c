import type { GanttNode } from '../records'
import { fetchGanttTimeline, updateGanttNode } from '../service'

export interface ScheduleForm {
  start: string
  end: string
  progress: number
}

export const scheduleFormOf = ({ start, end, progress }: GanttNode): ScheduleForm => ({
  start: start?.slice(0, 10) ?? '',
  end: end?.slice(0, 10) ?? '',
  progress,
})

const datesOf = ({ start, end }: Pick<ScheduleForm, 'start' | 'end'>) => ({ start: start || null, end: end || null })

/** As the server has it now. */
export async function newestSchedule(node: GanttNode): Promise<ScheduleForm> {
  const { nodes } = await fetchGanttTimeline({ sources: ['gantt'] })
  return scheduleFormOf(nodes.find(({ id }) => id === node.id) ?? node)
}

/** The server takes both dates at once: the one that was not changed goes along as it is by now. */
export async function saveSchedule(node: GanttNode, changes: Partial<ScheduleForm>): Promise<void> {
  const { start, end, progress } = changes
  const dates = start !== undefined && end !== undefined ? { start, end } : { ...(await newestSchedule(node)), ...changes }
  await updateGanttNode(node.refId, { ...datesOf(dates), ...(progress !== undefined && { progress }) })
}
