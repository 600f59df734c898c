import type { TaskRecord } from '~/platform/bridge/tool-records/tasks'
import { perWorld } from '../../../world/per-world'

/** All tasks of the company, by id. The work board and the timeline read them too. */
export const tasksOf = perWorld(async (world): Promise<Map<string, TaskRecord>> => {
  const { seedTasks } = await import('./seed')
  return new Map(seedTasks(world.now()).map((task) => [task.id, task]))
})

export const concerns = (task: TaskRecord, tag: string): boolean => task.assignee_tag === tag || task.requester_tag === tag
export const isActive = (task: TaskRecord): boolean => task.status === 'todo' || task.status === 'in_progress'
