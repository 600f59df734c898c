import type { Context } from '../../context'

/** What the asking person's role in the organisation allows. */
export function routes({ app, asker }: Context): void {
  app.get('/api/v1/iam/whoami', async (request) => {
    const { admin = false, role } = asker(request)
    const leads = role === '대표'
    return {
      is_super: admin,
      is_ceo: leads,
      can_view_exec: admin || leads,
      permissions: admin ? ['menu.org-admin.view', 'org.settings.manage'] : [],
    }
  })
}
