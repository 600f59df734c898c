import type { GanttNode } from '../records'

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

/** The item was loaded anew, after a drag for instance: what the user has not changed follows it, or saving would undo the drag. */
export function followReload(form: ScheduleForm, before: ScheduleForm, now: ScheduleForm): ScheduleForm {
  const follow = <Field extends keyof ScheduleForm>(field: Field) => (form[field] === before[field] ? now[field] : form[field])
  return { start: follow('start'), end: follow('end'), progress: follow('progress') }
}
