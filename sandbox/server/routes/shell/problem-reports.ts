import { randomUUID } from 'node:crypto'
import type { Context } from '../../context'
import { fieldsOf, requiredText } from '../../request-fields'

/** Where the client's problem reports arrive. Nobody here reads them, so none is kept. */
export function routes({ app }: Context): void {
  app.post('/api/v1/diagnostics', async ({ body }) => {
    requiredText(fieldsOf(body), 'user_message')
    return { id: randomUUID() }
  })
}
