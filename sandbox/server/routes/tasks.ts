import type { Context } from '../context'

/** Nobody has a task yet; the badges ask all the same. */
export function routes({ app }: Context): void {
  app.get('/api/v1/tasks/stats', async () => ({ assigned_active: 0, requester_active: 0, overdue: 0 }))
  app.get('/api/v1/tasks', async () => ({ tasks: [], total: 0 }))
}
