import type { Person } from '../../people/types'
import { Refusal } from '../refusal'
import type { World } from '../world/world'
import { isChiefExecutive, organisationOf } from './organisation'

/** The permission keys of the roles that somebody was granted, wildcards as they stand. */
export function permissionsOf(world: World, tag: string): string[] {
  const { assignments, roles } = organisationOf(world)
  const granted = [...assignments.values()].filter(({ principal }) => principal.id === tag)
  return [...new Set(granted.flatMap(({ roleSlug }) => roles.get(roleSlug)?.permissions ?? []))]
}

export function holdsPermission(world: World, tag: string, key: string): boolean {
  return permissionsOf(world, tag).some((held) => held === key || (held.endsWith('*') && key.startsWith(held.slice(0, -1))))
}

/** A super user, who holds every permission. */
export function isAdministrator(world: World, tag: string): boolean {
  return permissionsOf(world, tag).includes('*')
}

/** Sales, costs and profit are for the chief executive and the administrators. */
export function hasExecutiveView(world: World, tag: string): boolean {
  return isChiefExecutive(world, tag) || isAdministrator(world, tag)
}

export function refuseOthersThanAdministrators(world: World, person: Person): void {
  if (!isAdministrator(world, person.tag)) throw new Refusal(403, '관리자만 할 수 있습니다.')
}

export function refuseGuests(person: Person): void {
  if (person.kind === 'external') throw new Refusal(403, '외부 사용자는 이용할 수 없습니다.')
}
