import type { Context } from '../../context'
import { fieldsOf } from '../../request-fields'

/** Each person's list of world clocks, kept as the client writes it. */
export function routes({ app, asker }: Context): void {
  const clocks = new Map<string, unknown>()

  app.get('/api/v1/world-clocks', async (request) => ({ clocks: clocks.get(asker(request).tag) ?? [] }))
  app.put('/api/v1/world-clocks', async (request) => {
    const { tag } = asker(request)
    clocks.set(tag, fieldsOf(request.body).clocks ?? [])
    return { clocks: clocks.get(tag) }
  })
}
