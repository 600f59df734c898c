import type { Person } from '../../people/types'
import type { World } from '../world/world'
import { organisationOf, personnelFileOf, positionLabels, positionOf, unitsOf } from './organisation'

export const ruleFields = ['team', 'job_family', 'title', 'user_kind', 'department'] as const

export interface RuleClause {
  field: (typeof ruleFields)[number]
  op: 'eq' | 'in'
  value: string | string[]
}

export interface Group {
  id: string
  slug: string
  name: string
  description: string
  /** Built in: it cannot be changed. */
  system: boolean
  archived: boolean
  /** Of a dynamic group, whose members are those for whom every clause holds. */
  rule: RuleClause[] | null
  /** Of a static group, by tag. */
  members: Set<string>
}

/** A position answers to its code and to its label. */
function attributeOf(world: World, { tag, kind }: Person, field: RuleClause['field']): (string | undefined)[] {
  switch (field) {
    case 'team':
      return unitsOf(world, tag).map(({ slug }) => slug)
    case 'department':
      return unitsOf(world, tag).map(({ departmentSlug }) => departmentSlug)
    case 'job_family':
      return [personnelFileOf(world, tag).jobFamily]
    case 'title': {
      const position = positionOf(world, tag)
      return [position, positionLabels[position]]
    }
    case 'user_kind':
      return [kind]
  }
}

/** A text counts as a list of one, whatever the operator. A rule without clauses matches nobody. */
export function matchesRule(world: World, person: Person, rule: RuleClause[]): boolean {
  if (person.departed || rule.length === 0) return false
  return rule.every(({ field, value }) => {
    const attribute = attributeOf(world, person, field)
    return [value].flat().some((wanted) => attribute.includes(wanted.trim().toLowerCase()))
  })
}

function isInGroup(world: World, person: Person, group: Group): boolean {
  return group.rule ? matchesRule(world, person, group.rule) : !person.departed && group.members.has(person.tag)
}

export function membersOfGroup(world: World, group: Group): Person[] {
  return [...world.people.values()].filter((person) => isInGroup(world, person, group))
}

export function groupsOf(world: World, person: Person): Group[] {
  return [...organisationOf(world).groups.values()].filter((group) => !group.archived && isInGroup(world, person, group))
}
