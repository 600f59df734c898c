/*
 * Fills the world with generated members, teams, one big group and extra permissions until it
 * reaches the sizes asked for. Members come first because the teams and the group draw on their
 * tags.
 */
import { organisationOf } from '../../../company/organisation'
import type { World } from '../../../world/world'
import type { Growth } from './switches'

/**
 * Counts from 1, so 3 gives 1, 2, 3. A negative count gives an empty list, which is why a target
 * below the present size adds nothing.
 */
const numbersUpTo = (count: number) => Array.from({ length: count }, (_, index) => index + 1)

export function grow(world: World, growth: Growth): void {
  const { units, groups, catalog } = organisationOf(world)
  const tags = numbersUpTo(growth.members - world.people.size).map((number) => {
    const tag = `member-${number}`
    const name = `구성원 ${number}`
    world.people.set(tag, { tag, name, email: `${tag}@brevant.example`, role: '', team: '', kind: 'internal', lastSeenAt: world.now() })
    return tag
  })

  const newUnits = growth.units - units.size
  for (const number of numbersUpTo(newUnits)) {
    // Deals the new members out in turn: with five members and two new units, the first gets
    // indexes 0, 2 and 4, the second 1 and 3.
    const members = tags.filter((_, index) => index % newUnits === number - 1)
    units.set(`unit-${number}`, {
      id: `unit-${number}`,
      slug: `team-${number}`,
      name: `${number}팀`,
      kind: 'team',
      description: '',
      parentId: number % 2 === 0 ? 'unit-studio' : 'unit-business',
      lead: members[0] ?? null,
      members: new Map(members.map((tag) => [tag, 'member'])),
      archived: false,
    })
  }

  const members = new Set(tags.slice(0, growth.groupMembers))
  groups.set('large', {
    id: 'group-large',
    slug: 'large',
    name: '대규모 그룹',
    description: '',
    system: false,
    archived: false,
    rule: null,
    members,
  })

  for (const number of numbersUpTo(growth.permissions - catalog.length)) {
    catalog.push({
      group: 'legacy',
      key: `legacy.module-${number}.view`,
      label: `이전 모듈 ${number}`,
      desc: '예전 그룹웨어의 화면을 봅니다.',
    })
  }
}
