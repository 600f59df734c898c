import {
  idOf,
  listOf,
  mapOf,
  numberOf,
  oneOf,
  optional,
  orElse,
  type Read,
  recordOf,
  recordOrDefaults,
  textOf,
} from '~/platform/bridge/json-fields'

/* Statuses, account types, kinds and team roles stay plain texts: one that a newer server adds is shown as it came. */

const texts = listOf(textOf)

/** Milliseconds since 1970, also where the server sends the moment as text. Nothing for what is no date. */
function momentOf(value: unknown): number | undefined {
  return numberOf(new Date(textOf(value) ?? numberOf(value) ?? Number.NaN).getTime())
}

const personFields = { user_tag: textOf, display_name: '' }
const readPerson = recordOf(personFields)
const readNamed = recordOf({ name: '', slug: '' })

export const readWhoami = recordOf({
  /** May open the console at all. */
  is_admin: false,
  /** Holds every permission. */
  is_super: false,
  permissions: texts,
  display_name: '',
  user_kind: '',
  teams: listOf(readNamed),
  groups: listOf(readNamed),
})

const memberFields = {
  ...personFields,
  email: '',
  status: '',
  grade: '',
  position: 'member',
  position_label: '',
  user_kind: '',
  account_type: 'employee',
}

const readMember = recordOf({ ...memberFields, primary_team: orElse(recordOf({ name: '' }), null), roles: texts })

/** `total` counts all that match, also those beyond the limit. */
export const readMemberList = recordOf({ members: listOf(readMember), total: 0 })

export const readMemberDetail = recordOf({
  member: recordOf({
    ...memberFields,
    departed_at: optional(momentOf),
    /** The employee number in the HR system, which then feeds the grade. */
    employee_ref: optional(idOf),
    lead_team_name: '',
  }),
  assignments: listOf(recordOf({ assignment_id: idOf, role_slug: '', role_name: '', scope_type: '', effect: '' })),
  effective: recordOrDefaults({ permissions: texts, sources: mapOf(texts), denies: texts }),
})

const unitFields = { name: '', kind: 'team', color: '', lead_user_tag: '', lead_display_name: '' }

export const readTeam = recordOf({
  ...unitFields,
  id: idOf,
  slug: '',
  description: '',
  member_count: 0,
  department_slug: '',
  archived: false,
  /** A preview, which the list may carry. */
  members: listOf(readPerson),
})

export const readTeamDetail = recordOf({ team: readTeam, members: listOf(recordOf({ ...personFields, role: 'member' })) })

/** A lower rank is more junior. */
const readGradeDef = recordOf({ code: textOf, label: '', rank: 0, aliases: texts, is_executive: false })

export const readLeadership = recordOf({
  ceo: orElse(readPerson, null),
  /** When present, even empty, the grade system consists of these, and `grades` does not count. */
  grade_defs: optional((value) => (Array.isArray(value) ? listOf(readGradeDef)(value) : undefined)),
  grades: texts,
  unmapped_grades: listOf(recordOf({ label: textOf, count: 0 })),
  leaders: listOf(recordOf({ ...unitFields, team_id: idOf, parent_team_id: orElse(idOf, '') })),
})

const readClause = recordOf({
  field: textOf,
  op: oneOf(['eq', 'in']),
  value: (value): string | string[] => (Array.isArray(value) ? texts(value) : (idOf(value) ?? '')),
})

const readRule = recordOf({ all_of: listOf(readClause) })

const groupFields = {
  slug: '',
  name: '',
  type: orElse(oneOf(['static', 'dynamic']), 'static'),
  system: false,
  description: '',
  dynamic_rule: orElse(readRule, null),
}

export const readGroup = recordOf({ ...groupFields, id: idOf, member_count: 0 })

export const readGroupDetail = recordOf({ group: recordOf(groupFields), members: listOf(readPerson) })

export const readRole = recordOf({ id: idOf, slug: '', name: '', description: '', system: false, permissions: texts })

/** The groups stand in the order of display. */
export const readCatalog = mapOf(listOf(recordOf({ key: textOf, label: '', desc: '' })))

export const readAssignment = recordOf({
  assignment_id: idOf,
  principal_type: orElse(oneOf(['user', 'group']), 'user'),
  /** A user tag or a group's slug. */
  principal_id: '',
  role_slug: '',
  scope_type: '',
  scope_name: '',
  effect: '',
})

export const readAuditEntry = recordOf({
  id: idOf,
  actor: '',
  action: '',
  target_type: '',
  target_id: orElse(idOf, ''),
  note: '',
  at: optional(momentOf),
})

export type IamPerson = Read<typeof readPerson>
export type IamWhoami = Read<typeof readWhoami>
export type IamMember = Read<typeof readMember>
export type IamMemberDetail = Read<typeof readMemberDetail>
export type IamTeam = Read<typeof readTeam>
export type IamTeamDetail = Read<typeof readTeamDetail>
export type IamGradeDef = Read<typeof readGradeDef>
export type IamLeadership = Read<typeof readLeadership>
export type IamLeader = IamLeadership['leaders'][number]
export type IamRuleClause = Read<typeof readClause>
export type IamDynamicRule = Read<typeof readRule>
export type IamGroup = Read<typeof readGroup>
export type IamGroupDetail = Read<typeof readGroupDetail>
export type IamRole = Read<typeof readRole>
export type IamCatalog = Read<typeof readCatalog>
export type IamAssignment = Read<typeof readAssignment>
export type IamAuditEntry = Read<typeof readAuditEntry>
