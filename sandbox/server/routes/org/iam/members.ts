/*
 * Lists and shows members, and carries out what happens to an account: invitation, changes of
 * status, grade or account type, direct roles, leaving and coming back. What is known of a person
 * is split between the account in world.people and a personnel file in the organisation, and
 * memberRecord joins the two for answers. Changes to an account are not undone by a later refusal,
 * so handlers check first and change afterwards. Whatever ends the right to sign in also expires
 * devices and closes open connections.
 */
import type { Person } from '../../../../people/types'
import { accountTypeOf, canSignIn, statusOf } from '../../../company/accounts'
import type { AuditNote } from '../../../company/audit'
import { definitionOf } from '../../../company/grades'
import { organisationOf, personnelFileOf, positionLabels, positionOf, unitsLedBy, unitsOf } from '../../../company/organisation'
import { grantsOf, holdsPermission, rightsFrom } from '../../../company/rights'
import type { Context } from '../../../context'
import { closeUnauthorized } from '../../../push/connections'
import { Refusal } from '../../../refusal'
import { type Fields, limitOf, oneOf, requiredText, textOf } from '../../../request-fields'
import { addMember } from '../../../world/channels'
import { isoTime } from '../../../world/iso-time'
import { nameOf } from '../../../world/records'
import type { World } from '../../../world/world'
import { currentMemberCalled, memberCalled, nameRecord } from './fields'
import { assignmentRecords, assignRole, revokeAssignment } from './roles'
import { type IamRouter, refuseLossOfLastSuperUser } from './router'

const statusLabels = { active: '활성', invited: '초대중', suspended: '정지', deactivated: '비활성' }

function memberRecord(world: World, person: Person) {
  const { tag } = person
  const { grade, employeeRef, departedAt } = personnelFileOf(world, tag)
  // The first unit of the person counts as the primary team, so the order in which unitsOf gives
  // them matters.
  const [primaryTeam] = unitsOf(world, tag)
  const position = positionOf(world, tag)
  // Denying assignments are left out, as they take permissions away. The same role can come
  // directly and through a group, hence the Set below.
  const roles = grantsOf(world, tag).flatMap(({ assignment, role }) => (assignment.effect === 'allow' ? role.name : []))
  return {
    ...nameRecord(world, tag),
    email: person.email,
    status: statusOf(person),
    user_kind: person.kind,
    account_type: accountTypeOf(person),
    primary_team: primaryTeam ? { name: primaryTeam.name } : null,
    grade,
    position,
    position_label: positionLabels[position],
    lead_team_name: unitsLedBy(world, tag)[0]?.name,
    roles: [...new Set(roles)],
    employee_ref: employeeRef,
    departed_at: isoTime(departedAt),
  }
}

const noteAbout = ({ tag }: Person, note: string, action = 'member.update'): AuditNote => ({
  action,
  target_type: 'user',
  target_id: tag,
  note,
})

/**
 * Checks the request and builds the account but does not store it; the invite handler does that.
 */
function createAccount(world: World, body: Fields): Person {
  const tag = requiredText(body, 'user_tag', '사용자 태그를 입력하세요.')
  if (tag.includes(',')) throw new Refusal(400, '사용자 태그에는 쉼표를 쓸 수 없습니다.')
  // Compared without regard to case, so 'Jiwoo.Han' is refused while jiwoo.han exists. The tag
  // itself keeps the case it was typed in.
  if ([...world.people.keys()].some((taken) => taken.toLowerCase() === tag.toLowerCase()))
    throw new Refusal(409, '이미 등록된 사용자 태그입니다.')
  return {
    tag,
    name: textOf(body.display_name)?.trim() || tag,
    email: textOf(body.email)?.trim() ?? '',
    role: '',
    team: '',
    kind: oneOf(['external'], body.user_kind) ?? 'internal',
    status: oneOf(['invited'], body.status),
    lastSeenAt: 0,
  }
}

function setGrade(world: World, person: Person, given: string): string {
  const file = personnelFileOf(world, person.tag)
  // An employee reference marks a file whose grade is kept in another system, so it cannot be
  // changed here.
  if (file.employeeRef) throw new Refusal(409, 'Kestrom 연동 회원의 직급은 Kestrom에서 바꿔야 합니다.')
  // An alias is stored as the label of its definition. A grade that no definition knows is kept as
  // typed, and an empty text clears it.
  file.grade = definitionOf(organisationOf(world).gradeDefinitions, given)?.label ?? given
  return `직급: ${file.grade || '미지정'}`
}

/** Gives the names of the positions that fell vacant. */
function vacatePositions(world: World, { tag }: Person): string[] {
  const organisation = organisationOf(world)
  const led = unitsLedBy(world, tag)
  for (const unit of led) unit.lead = null
  const names = led.map(({ name }) => name)
  if (organisation.ceo !== tag) return names
  organisation.ceo = null
  return [positionLabels.ceo, ...names]
}

export function memberRoutes({ read, write }: IamRouter, { world, devices, connections }: Context): void {
  function signOutEverywhere({ tag }: Person): number {
    // Counted before the devices are expired, because the number is reported to the caller.
    const count = devices.ofPerson(tag).length
    devices.expire(tag)
    connections.close(tag, closeUnauthorized, 'unauthorized')
    return count
  }

  function setStatus(person: Person, given: unknown): string {
    const status = oneOf(['active', 'invited', 'suspended', 'deactivated'], given)
    if (!status) throw new Refusal(400, '알 수 없는 상태입니다.')
    if (person.departed) throw new Refusal(409, '퇴사한 회원은 먼저 재입사 처리해야 합니다.')
    // An active account is stored with no status at all, so undefined and 'active' mean the same.
    const next = status === 'active' ? undefined : status
    // Tries the new status on a copy. The check for the last super user thus comes before anybody
    // is signed out and before the account changes, which a refusal would not take back.
    if (!canSignIn({ ...person, status: next })) {
      refuseLossOfLastSuperUser(world, person)
      signOutEverywhere(person)
    }
    person.status = next
    return `상태: ${statusLabels[status]}`
  }

  function setAccountType(person: Person, given: unknown): string {
    const type = oneOf(['employee', 'system', 'service', 'test', 'guest'], given)
    if (!type) throw new Refusal(400, '알 수 없는 계정 유형입니다.')
    person.accountType = type
    return `계정 유형: ${type}`
  }

  read('/members', 'console', ({ query }) => {
    // An empty search matches everybody, since every text includes the empty string.
    const sought = (textOf(query.q) ?? '').trim().toLowerCase()
    const found = [...world.people.values()]
      .filter((person) => !query.status || statusOf(person) === query.status)
      .filter(({ tag, email }) => [nameOf(world, tag), tag, email].some((text) => text.toLowerCase().includes(sought)))
    // The total counts all matches, not just those within the limit.
    return { total: found.length, members: found.slice(0, limitOf(query.limit, 100)).map((person) => memberRecord(world, person)) }
  })

  read('/members/:tag', 'console', ({ param }) => {
    const person = memberCalled(world, param('tag'))
    // Sources maps each permission to where it comes from, such as 'teams.*' to a role held
    // through a group. Its keys are therefore the list of effective permissions.
    const { sources, denies } = rightsFrom(world, grantsOf(world, person.tag))
    return {
      member: memberRecord(world, person),
      assignments: assignmentRecords(world).filter(
        ({ principal_type, principal_id }) => principal_type === 'user' && principal_id === person.tag,
      ),
      effective: { permissions: [...sources.keys()], sources: Object.fromEntries(sources), denies },
    }
  })

  // The account is stored before the role is looked at, and it stays whatever becomes of the role.
  // A role that cannot be given leads to a warning beside a successful invitation, so the right to
  // invite alone never hands out a role.
  write('POST', '/members/invite', 'members.invite', ({ asker, body }) => {
    const person = createAccount(world, body)
    world.people.set(person.tag, person)
    for (const channel of world.channels.values()) {
      // Only internal people join the default channels, and archived channels are passed over.
      if (person.kind === 'internal' && channel.defaultSubscribe && !channel.archivedAt) addMember(world, channel, person.tag, asker)
    }
    const invited = noteAbout(person, person.name, 'member.invite')
    const roleSlug = textOf(body.role_slug)
    if (!roleSlug) return { audit: invited }
    if (!holdsPermission(world, asker.tag, 'members.role.assign'))
      return { audit: invited, answer: { role_warning: '역할을 부여할 권한이 없습니다.' } }
    // Comparing with false catches both cases at once: an unknown role gives undefined and an
    // archived one gives true.
    if (organisationOf(world).roles.get(roleSlug)?.archived !== false)
      return { audit: invited, answer: { role_warning: '역할을 찾을 수 없습니다.' } }
    return { audit: [invited, assignRole(world, { type: 'user', id: person.tag }, roleSlug)] }
  })

  // One field at a time: an account is not part of what a refusal takes back.
  write(
    'PATCH',
    '/members/:tag',
    (body) => ('status' in body ? 'members.deactivate' : 'members.edit'),
    ({ param, body }) => {
      const person = memberCalled(world, param('tag'))
      // Status is looked at first, as in the choice of permission above. A body with both status
      // and grade needs members.deactivate and changes the status only.
      if ('status' in body) return { audit: noteAbout(person, setStatus(person, body.status)) }
      if ('grade' in body) return { audit: noteAbout(person, setGrade(world, person, textOf(body.grade)?.trim() ?? '')) }
      // A body with none of the known fields ends here too and is refused with 400 for its missing
      // account type.
      return { audit: noteAbout(person, setAccountType(person, body.account_type)) }
    },
  )

  write('POST', '/members/:tag/roles', 'members.role.assign', ({ param, body }) => ({
    audit: assignRole(world, { type: 'user', id: currentMemberCalled(world, param('tag')).tag }, body.role_slug),
  }))

  write('DELETE', '/members/:tag/roles/:id', 'members.role.assign', ({ param }) => {
    const principal = organisationOf(world).assignments.get(param('id'))?.principal
    // The assignment must belong to this very person. One made to a group, or to somebody else,
    // counts as not found and cannot be revoked through this path.
    if (principal?.type !== 'user' || principal.id !== param('tag')) throw new Refusal(404, '역할 배정을 찾을 수 없습니다.')
    return { audit: revokeAssignment(world, param('id')) }
  })

  // The check for the last super user comes before the first change. After it the positions are
  // vacated, the account is marked as departed and the devices are signed out; a second call is
  // refused because the person has already left.
  write('POST', '/members/:tag/offboard', 'members.deactivate', ({ param }) => {
    const person = currentMemberCalled(world, param('tag'))
    refuseLossOfLastSuperUser(world, person)
    const vacated = vacatePositions(world, person)
    person.departed = true
    personnelFileOf(world, person.tag).departedAt = world.now()
    const disabled = signOutEverywhere(person)
    return {
      audit: noteAbout(person, `퇴사 처리: 직책 ${vacated.length}건 해제, 기기 ${disabled}대 연결 해제`),
      answer: { vacated_leads: vacated, disabled_devices: disabled },
    }
  })

  write('POST', '/members/:tag/reinstate', 'members.deactivate', ({ param }) => {
    const person = memberCalled(world, param('tag'))
    if (!person.departed) throw new Refusal(409, '퇴사한 회원이 아닙니다.')
    person.departed = false
    // Clears any earlier status as well, so somebody suspended before leaving comes back active.
    // Positions and devices lost on leaving are not restored.
    person.status = undefined
    personnelFileOf(world, person.tag).departedAt = undefined
    return { audit: noteAbout(person, '재입사 처리') }
  })
}
