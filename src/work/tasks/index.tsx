/*
 * Describes the tasks plugin to the app. The view sits behind a dynamic import, so reading this
 * manifest does not load the page's code.
 */
import { ListTodo } from 'lucide-react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { PluginManifest } from '~/foundation/plugins/manifest'

export const manifest: PluginManifest = {
  id: 'tasks',
  name: '할일/요청',
  description: '본인 / 다른 사용자에게 할일·요청을 명시적으로 트래킹. 상태 / 우선순위 / 마감 / 댓글.',
  version: '0.1.0',
  category: 'work',
  icon: <ListTodo size={14} />,
  permissions: [],
  view: onDemand(async () => (await import('./TasksView')).TasksView),
  apiVersion: '1.0',
  defaultEnabled: true,
  beta: true,
}
