import type { TasksBridge } from '~/platform/bridge/namespaces/work'
import { restGet } from '~/platform/rest'

export const tasks: Pick<TasksBridge, 'list' | 'stats'> = {
  list: (filter) => restGet('/api/v1/tasks', { ...filter }),
  stats: () => restGet('/api/v1/tasks/stats'),
}
