import type { Context } from '../../context'

/** No project is kept here yet; the sidebar asks which channels belong to one. */
export function routes({ app }: Context): void {
  app.get('/api/v1/projects', async () => ({ projects: [] }))
}
