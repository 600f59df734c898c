/*
 * Tells the client who is asking and which parts of the interface to offer. The answer is worked
 * out afresh from the world on each request, so a changed role or team shows at the next call.
 */
import { isChiefExecutive, unitsOf } from '../../company/organisation'
import { hasExecutiveView, holdsPermission, isAdministrator, permissionsOf } from '../../company/rights'
import type { Context } from '../../context'
import { nameOf } from '../../world/records'

/** Where the asking person stands in the organisation, and what that allows. */
export function routes({ app, world, asker }: Context): void {
  app.get('/api/v1/iam/whoami', async (request) => {
    const { tag, kind } = asker(request)
    return {
      display_name: nameOf(world, tag),
      user_kind: kind,
      is_admin: holdsPermission(world, tag, 'menu.org-admin.view'),
      is_super: isAdministrator(world, tag),
      is_ceo: isChiefExecutive(world, tag),
      can_view_exec: hasExecutiveView(world, tag),
      permissions: permissionsOf(world, tag),
      teams: unitsOf(world, tag).map(({ name, slug }) => ({ name, slug })),
      groups: [],
    }
  })
}
