import type { Context } from '../context'

/** No notice waits for a signature yet; the notification centre asks all the same. */
export function routes({ app }: Context): void {
  app.get('/api/v1/ack-requests/mine', async () => ({ items: [] }))
}
