import type { Context } from '../context'

/** No sales proposal is kept here yet; the sidebar and the channel panel ask for them. */
export function routes({ app }: Context): void {
  app.get('/api/v1/proposals', async () => ({ proposals: [] }))
  app.get('/api/v1/proposals/for-channel/:slug', async () => ({ proposal: null }))
}
