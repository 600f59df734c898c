import type { Context } from '../../context'

/** Nobody has connected a mailbox yet; the mail badge asks all the same. */
export function routes({ app }: Context): void {
  app.get('/api/v1/mail/accounts', async () => ({ accounts: [] }))
}
