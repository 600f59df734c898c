import type { Person } from '../../people/types'
import { Refusal } from '../refusal'
import type { World } from '../world/world'
import { definitionOf } from './grades'
import { groupsOf } from './groups'
import { isChiefExecutive, organisationOf, personnelFileOf } from './organisation'

export interface CatalogEntry {
  /** The heading it stands under. */
  group: string
  key: string
  label: string
  desc: string
}

export interface Role {
  id: string
  slug: string
  name: string
  description: string
  /** Built in: it cannot be changed. */
  system: boolean
  archived: boolean
  /** "*" stands for every key, "members.*" for all below "members". */
  permissions: string[]
}

/** The grant of a role, or its denial, which takes the role's keys away wherever else they come from. */
export interface Assignment {
  id: string
  /** A user's tag or a group's slug. */
  principal: { type: 'user' | 'group'; id: string }
  roleSlug: string
  effect: 'allow' | 'deny'
  /** The one team it holds for. */
  unitId?: string
}

/** An assignment as it reaches one person. */
interface Grant {
  assignment: Assignment
  role: Role
  /** Where it comes from, in words. */
  source: string
}

interface Rights {
  /** The keys held, each with where it comes from. */
  sources: Map<string, string[]>
  denies: string[]
}

/** What was assigned to somebody and to their groups. Whoever has left holds nothing. */
export function grantsOf(world: World, tag: string): Grant[] {
  const person = world.people.get(tag)
  if (!person || person.departed) return []
  const { assignments, roles, units } = organisationOf(world)
  const groups = groupsOf(world, person)
  return [...assignments.values()].flatMap((assignment) => {
    const { principal, roleSlug, unitId } = assignment
    const role = roles.get(roleSlug)
    const group = groups.find(({ slug }) => slug === principal.id)
    const reaches = principal.type === 'user' ? principal.id === tag : group !== undefined
    if (!reaches || !role || role.archived) return []
    const way = principal.type === 'user' ? '직접 부여' : `그룹 ${group?.name}`
    const scope = unitId ? `, ${units.get(unitId)?.name} 한정` : ''
    return { assignment, role, source: `${role.name} (${way}${scope})` }
  })
}

const covers = (pattern: string, key: string) => pattern === key || (pattern.endsWith('*') && key.startsWith(pattern.slice(0, -1)))

/** A wildcard stays as it stands, unless a denial cuts into it: then it is spelt out from the catalog. */
export function rightsFrom(world: World, grants: Grant[]): Rights {
  const denies = [...new Set(grants.flatMap(({ assignment, role }) => (assignment.effect === 'deny' ? role.permissions : [])))]
  const speltOut = (held: string) =>
    denies.some((denied) => covers(held, denied))
      ? organisationOf(world).catalog.flatMap(({ key }) => (covers(held, key) ? key : []))
      : held
  const sources = new Map<string, string[]>()
  for (const { role, source } of grants.filter(({ assignment }) => assignment.effect === 'allow')) {
    for (const key of new Set(role.permissions.flatMap(speltOut))) {
      if (!denies.some((denied) => covers(denied, key))) sources.set(key, [...(sources.get(key) ?? []), source])
    }
  }
  return { sources, denies }
}

/** The keys that somebody holds anywhere, if only for one team. */
export function permissionsOf(world: World, tag: string): string[] {
  return [...rightsFrom(world, grantsOf(world, tag)).sources.keys()]
}

/** In the whole organisation or, where a unit is named, at least in that one. */
export function holdsPermission(world: World, tag: string, key: string, unitId?: string): boolean {
  const grants = grantsOf(world, tag).filter(({ assignment }) => assignment.unitId === undefined || assignment.unitId === unitId)
  return [...rightsFrom(world, grants).sources.keys()].some((held) => covers(held, key))
}

/** A super user, who holds every permission. */
export function isAdministrator(world: World, tag: string): boolean {
  return holdsPermission(world, tag, '*')
}

/** Sales, costs and profit are for the chief executive, the executive grades and the administrators. */
export function hasExecutiveView(world: World, tag: string): boolean {
  const grade = definitionOf(organisationOf(world).gradeDefinitions, personnelFileOf(world, tag).grade)
  return isChiefExecutive(world, tag) || grade?.is_executive === true || isAdministrator(world, tag)
}

export function refuseOthersThanAdministrators(world: World, person: Person): void {
  if (!isAdministrator(world, person.tag)) throw new Refusal(403, '관리자만 할 수 있습니다.')
}

export function refuseGuests(person: Person): void {
  if (person.kind === 'external') throw new Refusal(403, '외부 사용자는 이용할 수 없습니다.')
}
