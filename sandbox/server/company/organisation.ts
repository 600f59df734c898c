import { seedOrganisation } from '../../people/seeds/organisation'
import type { Person } from '../../people/types'
import { perWorld } from '../world/per-world'
import type { World } from '../world/world'

export type UnitRole = 'owner' | 'admin' | 'member' | 'guest'

/** A team, or a division with teams below it. */
export interface Unit {
  id: string
  slug: string
  name: string
  kind: 'team' | 'division'
  description: string
  /** "#rrggbb" */
  color?: string
  /** The division that a team belongs to. */
  parentId: string | null
  lead: string | null
  /** By tag. Those who left the company stay in it; `membersOf` leaves them out. */
  members: Map<string, UnitRole>
  archived: boolean
}

export interface Role {
  id: string
  slug: string
  name: string
  description: string
  /** Built in: it cannot be changed. */
  system: boolean
  /** "*" stands for every key, "members.*" for all below "members". */
  permissions: string[]
}

/** The grant of a role. */
export interface Assignment {
  id: string
  principal: { type: 'user'; id: string }
  roleSlug: string
}

/** Who belongs where and who may do what. The people themselves, and whether they have departed, are in `world.people`. */
export interface Organisation {
  /** By id, in the order in which they are listed. */
  units: Map<string, Unit>
  ceo: string | null
  /** By slug. */
  roles: Map<string, Role>
  assignments: Map<string, Assignment>
}

export const organisationOf = perWorld((world): Organisation => seedOrganisation([...world.people.values()]))

/** Everybody who works for the company today: no guests, nobody who has left. */
export function employeesOf(world: World): Person[] {
  return [...world.people.values()].filter((person) => person.kind === 'internal' && !person.departed)
}

/** The divisions and teams that are not archived. */
export function currentUnits(world: World): Unit[] {
  return [...organisationOf(world).units.values()].filter((unit) => !unit.archived)
}

export function membersOf(world: World, unit: Unit): Person[] {
  return [...unit.members.keys()].flatMap((tag) => world.people.get(tag) ?? []).filter((person) => !person.departed)
}

/** The first is the person's primary team. */
export function unitsOf(world: World, tag: string): Unit[] {
  return currentUnits(world).filter((unit) => unit.members.has(tag))
}

export function unitsLedBy(world: World, tag: string): Unit[] {
  return currentUnits(world).filter((unit) => unit.lead === tag)
}

export function isChiefExecutive(world: World, tag: string): boolean {
  return organisationOf(world).ceo === tag
}
