/*
 * Puts together the identity and access routes and the accounts they start with. One router is
 * created from the context and passed to each family of routes, which register their own paths on
 * it. Two switches let a test change the organisation while the sandbox runs.
 */
import { furtherAccounts } from '../../../../people/seeds/accounts'
import type { Company } from '../../../../people/types'
import { groupsOf } from '../../../company/groups'
import { isChiefExecutive, organisationOf, unitsOf } from '../../../company/organisation'
import { hasExecutiveView, holdsPermission, isAdministrator, permissionsOf } from '../../../company/rights'
import type { Context } from '../../../context'
import { nameOf } from '../../../world/records'
import { auditRoutes } from './audit'
import { groupRoutes } from './groups'
import { grow } from './grow'
import { leadershipRoutes } from './leadership'
import { memberRoutes } from './members'
import { roleRoutes } from './roles'
import { consoleKey, createIamRouter } from './router'
import { dropGradeDefinitions, growOrganisation } from './switches'
import { teamRoutes } from './teams'

/**
 * Adds to the company's list in place, with times worked out from the given now.
 */
export function seedCompany(company: Company, now: number): void {
  company.people.push(...furtherAccounts(now))
}

/** Identity and access: members, teams, leads, grades, groups, roles, and the log of who changed them. */
export function routes(context: Context): void {
  const { world, onSwitch } = context
  const router = createIamRouter(context)

  // Open to everybody, because it tells the asker about themselves only. Here is_admin means
  // holding the console permission, while is_super is a separate and stricter question put to
  // isAdministrator.
  router.read('/whoami', 'everybody', ({ asker }) => ({
    display_name: nameOf(world, asker.tag),
    user_kind: asker.kind,
    is_admin: holdsPermission(world, asker.tag, consoleKey),
    is_super: isAdministrator(world, asker.tag),
    is_ceo: isChiefExecutive(world, asker.tag),
    can_view_exec: hasExecutiveView(world, asker.tag),
    permissions: permissionsOf(world, asker.tag),
    teams: unitsOf(world, asker.tag).map(({ name, slug }) => ({ name, slug })),
    groups: groupsOf(world, asker).map(({ name, slug }) => ({ name, slug })),
  }))
  for (const family of [memberRoutes, teamRoutes, leadershipRoutes, groupRoutes, roleRoutes, auditRoutes]) family(router, context)

  // Null stands for a company without grade definitions; the leadership answer then leaves out
  // both of its definition fields.
  onSwitch(dropGradeDefinitions, () => {
    organisationOf(world).gradeDefinitions = null
  })
  onSwitch(growOrganisation, (growth) => grow(world, growth))
}
