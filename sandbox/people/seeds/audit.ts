/*
 * Invents a history of administrative changes from the people, units, roles and groups that the
 * world already holds, so these must be in place before it runs. Each entry joins a random change
 * with a random super-admin as its actor. The fixed seed repeats the same choices as long as those
 * lists stay the same.
 */
import type { AuditEntry, AuditNote } from '../../server/company/audit'
import { currentUnits, employeesOf, organisationOf } from '../../server/company/organisation'
import type { World } from '../../server/world/world'
import { createDice } from '../dice'

const count = 340
const day = 86_400_000

/** Nearly a year of everyday changes, a day apart. */
export function seedAudit(world: World): AuditEntry[] {
  const dice = createDice('audit')
  const { roles, groups } = organisationOf(world)
  const people = employeesOf(world)
  const actors = people.filter(({ firstRoles }) => firstRoles?.includes('super-admin'))
  // Picking from an empty list throws, so without a super-admin there is no history at all.
  if (actors.length === 0) return []

  function someChange(): AuditNote {
    const { tag, name } = dice.pick(people)
    // Unit, role and group are drawn for every entry, even if the chosen action uses none of them.
    // Each list therefore needs at least one candidate, which for roles and groups means one that
    // isn't a system one.
    const unit = dice.pick(currentUnits(world))
    const role = dice.pick([...roles.values()].filter(({ system }) => !system))
    const group = dice.pick([...groups.values()].filter(({ system }) => !system))
    const [action, target_type, target_id, note] = dice.pick<[string, string, string, string?]>([
      ['member.invite', 'user', tag, name],
      ['member.update', 'user', tag, '상태: 활성'],
      ['member.update', 'user', tag, '정기 인사, "승진" 반영'],
      ['role.assign', 'user', tag, role.name],
      ['role.revoke', 'user', tag, role.name],
      ['role.update', 'role', role.slug, `권한 ${role.permissions.length}개`],
      ['team.update', 'team', unit.slug],
      ['team.member.set', 'team', unit.slug, `${name} (member)`],
      ['team.member.remove', 'team', unit.slug, name],
      ['group.update', 'group', group.slug, group.name],
    ])
    return { action, target_type, target_id, note }
  }

  // Oldest first: index 0 lies 340 days back, index 339 one day. The extra shift is at most three
  // hours, so neighbours stay at least 21 hours apart and never swap.
  return Array.from({ length: count }, (_, index) => ({
    ...someChange(),
    id: `audit-${index}`,
    actor: dice.pick(actors).tag,
    at: world.now() - (count - index) * day - dice.between(0, 180) * 60_000,
  }))
}
