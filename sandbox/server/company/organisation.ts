import { seedOrganisation } from '../../people/seeds/organisation'
import type { Person } from '../../people/types'
import { perWorld } from '../world/per-world'
import type { World } from '../world/world'
import { isEmployee } from './accounts'
import type { GradeDefinition } from './grades'
import type { Group } from './groups'
import type { Assignment, CatalogEntry, Role } from './rights'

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
  /** The department that messages about its work are routed to. */
  departmentSlug?: string
  /** By tag. Those who left the company stay in it; `membersOf` leaves them out. */
  members: Map<string, UnitRole>
  archived: boolean
}

/** What the organisation keeps about a person beside their account. */
export interface PersonnelFile {
  /** A label; empty for none. */
  grade: string
  jobFamily?: string
  /** Their number in the HR system, which then owns their grade. */
  employeeRef?: string
  primaryUnitId?: string
  departedAt?: number
}

type Position = 'ceo' | 'division_lead' | 'team_lead' | 'member'

export const positionLabels: Record<Position, string> = { ceo: '대표', division_lead: '본부장', team_lead: '팀장', member: '팀원' }

/** Who belongs where and who may do what. The people themselves, and whether they have departed, are in `world.people`. */
export interface Organisation {
  /** By id, in the order in which they are listed. */
  units: Map<string, Unit>
  ceo: string | null
  /** By tag; read it through `personnelFileOf`. */
  personnel: Map<string, PersonnelFile>
  /** Null where the organisation has only the plain labels of `grades`. */
  gradeDefinitions: GradeDefinition[] | null
  /** The most junior first. */
  grades: string[]
  /** By slug. */
  groups: Map<string, Group>
  /** The permissions that roles are made of, in the order in which they are shown. */
  catalog: CatalogEntry[]
  /** By slug. */
  roles: Map<string, Role>
  assignments: Map<string, Assignment>
}

export const organisationOf = perWorld((world): Organisation => seedOrganisation([...world.people.values()]))

/** Everybody who works for the company today: no guests, no machines, nobody who is away for good or not yet here. */
export function employeesOf(world: World): Person[] {
  return [...world.people.values()].filter(isEmployee)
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
  const { primaryUnitId } = personnelFileOf(world, tag)
  return currentUnits(world)
    .filter((unit) => unit.members.has(tag))
    .sort((one, other) => Number(other.id === primaryUnitId) - Number(one.id === primaryUnitId))
}

export function unitsLedBy(world: World, tag: string): Unit[] {
  return currentUnits(world).filter((unit) => unit.lead === tag)
}

export function isChiefExecutive(world: World, tag: string): boolean {
  return organisationOf(world).ceo === tag
}

/** Nobody is given a position: it follows from what they lead. */
export function positionOf(world: World, tag: string): Position {
  if (isChiefExecutive(world, tag)) return 'ceo'
  const led = unitsLedBy(world, tag)
  if (led.some(({ kind }) => kind === 'division')) return 'division_lead'
  return led.length > 0 ? 'team_lead' : 'member'
}

export function personnelFileOf(world: World, tag: string): PersonnelFile {
  const { personnel } = organisationOf(world)
  const file = personnel.get(tag) ?? { grade: '' }
  personnel.set(tag, file)
  return file
}
