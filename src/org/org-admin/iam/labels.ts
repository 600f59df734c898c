/*
 * Turns the server's keys for statuses, types, roles, permissions and audit actions into the
 * Korean words of the console, and lists the values it offers for some of them. The tables are
 * maps, so a key they lack gives undefined, and the lookup functions then fall back to the key
 * itself or to a fixed word.
 */
import type { TagTone } from '~/foundation/kit/marks/Tag'

/** Keys come from the server; the order is that of the drop-downs. */
type Labels = ReadonlyMap<string, string>

/**
 * Object.entries keeps text keys in the order written, but would move keys that look like whole
 * numbers to the front. A Map also has no inherited entries: "constructor" gives undefined, where
 * a plain object would give a function.
 */
const labels = (table: Record<string, string>): Labels => new Map(Object.entries(table))

/** What the table lacks is shown by its own text. */
export const labelOf = (table: Labels, key: string): string => table.get(key) ?? key

/**
 * A status carries a tone besides its word, so labelOf does not fit and memberStatusLabel has a
 * fallback of its own.
 */
export const memberStatusStyles = new Map<string, { label: string; tone: TagTone }>([
  ['active', { label: '활성', tone: 'emerald' }],
  ['invited', { label: '초대중', tone: 'sky' }],
  ['suspended', { label: '정지', tone: 'amber' }],
  ['deactivated', { label: '비활성', tone: 'rose' }],
  ['departed', { label: '퇴사', tone: 'slate' }],
])

/** A member departs by offboarding only. */
export const choosableStatuses = ['active', 'invited', 'suspended', 'deactivated']

export const memberStatusLabel = (status: string): string => memberStatusStyles.get(status)?.label ?? status

/**
 * Whatever is not exactly "external" reads as internal, an unknown kind included.
 */
export const userKindLabel = (kind: string): string => (kind === 'external' ? '외부' : '내부')

export const accountTypeLabels = labels({ employee: '직원', system: '시스템', service: '서비스/봇', test: '테스트', guest: '외부 게스트' })

/**
 * Leaves out "guest", though accountTypeLabels has a word for it.
 */
export const assignableAccountTypes = ['employee', 'system', 'service', 'test']

export const defaultGrades = ['사원', '선임', '책임']

export const teamRoleLabels = labels({ owner: '소유자', admin: '관리자', member: '구성원', guest: '게스트' })

export const teamKindLabels = labels({ team: '팀', division: '본부' })

const leadTitleByKind = labels({ team: '팀장', division: '본부장' })

/**
 * Unlike labelOf, an unknown kind does not show its key: "squad" would give 팀장.
 */
export const leadTitleOf = (kind: string): string => leadTitleByKind.get(kind) ?? '팀장'

export const groupTypeLabels = labels({ static: '정적', dynamic: '동적' })

/**
 * The rule editor offers exactly these fields, and describeRule takes its words from the same
 * table, so a new entry reaches both.
 */
export const ruleFieldLabels = labels({ team: '팀(slug)', job_family: '직군', title: '직책', user_kind: '유형', department: '부서(slug)' })

export const permissionGroupLabels = labels({
  org: '조직',
  members: '회원',
  teams: '팀',
  groups: '그룹',
  roles: '역할·권한',
  channels: '채널',
  messaging: '메시징',
  menu: '메뉴 가시성',
  plugins: '플러그인',
  legacy: '레거시 모듈',
})

export const auditActionLabels = labels({
  'role.assign': '역할 부여',
  'role.revoke': '역할 회수',
  'member.invite': '회원 초대',
  'member.update': '회원 수정',
  'team.create': '팀 생성',
  'team.update': '팀 수정',
  'team.archive': '팀 보관',
  'team.delete': '팀 삭제',
  'team.member.set': '팀 멤버 설정',
  'team.member.remove': '팀 멤버 제거',
  'group.create': '그룹 생성',
  'group.update': '그룹 수정',
  'group.delete': '그룹 삭제',
  'group.member.add': '그룹 멤버 추가',
  'group.member.remove': '그룹 멤버 제거',
  'role.create': '역할 생성',
  'role.update': '역할 수정',
  'role.archive': '역할 보관',
})
