/*
 * Works out a person's account status and type from optional fields, and answers from them who may
 * sign in and who counts as staff.
 */
import type { Person } from '../../people/types'

type AccountStatus = NonNullable<Person['status']> | 'active' | 'departed'

export function statusOf(person: Person): AccountStatus {
  // Departure outweighs `status`: a departed person still marked `invited` cannot sign in.
  return person.departed ? 'departed' : (person.status ?? 'active')
}

export function accountTypeOf(person: Person): NonNullable<Person['accountType']> {
  return person.accountType ?? (person.kind === 'external' ? 'guest' : 'employee')
}

export function canSignIn(person: Person): boolean {
  return ['active', 'invited'].includes(statusOf(person))
}

export function isEmployee(person: Person): boolean {
  // An invited employee can sign in but does not count here yet.
  return person.kind === 'internal' && statusOf(person) === 'active' && accountTypeOf(person) === 'employee'
}

/** Not the account of a machine or of a test. */
export function isPerson(person: Person): boolean {
  return ['employee', 'guest'].includes(accountTypeOf(person))
}
