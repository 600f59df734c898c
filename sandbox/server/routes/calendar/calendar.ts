import type { Context } from '../../context'

/** Every calendar is still empty; the badge for today asks all the same. */
export function routes({ app }: Context): void {
  app.get('/api/v1/calendar/calendars', async () => ({ calendars: [] }))
  app.get('/api/v1/calendar/events', async () => ({ events: [] }))
}
