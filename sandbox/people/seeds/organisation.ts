/*
 * Builds the starting organisation out of the people and the fixed plans below. People are matched
 * to a team by its name, while units refer to each other by ids made from their slugs.
 * `seedOrganisation` makes a unit from each plan and a personnel file for each person, then adds
 * the roles, groups and grants from `seedRights`. Everything is keyed for lookup: units by id,
 * personnel by tag.
 */
import type { GradeDefinition } from '../../server/company/grades'
import type { Organisation, PersonnelFile, Unit } from '../../server/company/organisation'
import type { Person } from '../types'
import { seedRights } from './rights'

/**
 * `division` holds the slug of the parent, not its id; `createUnit` turns it into `parentId`.
 */
type UnitPlan = Pick<Unit, 'slug' | 'name' | 'kind' | 'description' | 'color' | 'departmentSlug'> & { division?: string }

/** A team has the name that its people carry as their `team`. */
const unitPlans: UnitPlan[] = [
  { kind: 'division', slug: 'studio', name: '제작본부', description: '화면과 공간을 기획하고 만듭니다.', color: '#7c3aed' },
  { kind: 'team', slug: 'planning', name: '기획', description: '프로젝트 관리와 콘텐츠 기획', color: '#0ea5e9', division: 'studio' },
  { kind: 'team', slug: 'design', name: '디자인', description: '그래픽, 모션, 공간 디자인', color: '#ec4899', division: 'studio' },
  {
    kind: 'team',
    slug: 'engineering',
    name: '개발',
    description: '플레이어, 관리 화면, 기기 펌웨어',
    color: '#6366f1',
    departmentSlug: 'it-support',
    division: 'studio',
  },
  { kind: 'division', slug: 'business', name: '사업본부', description: '고객을 만나고 현장을 운영합니다.', color: '#0d9488' },
  { kind: 'team', slug: 'sales', name: '영업', description: '제안, 견적, 계약', color: '#f59e0b', division: 'business' },
  {
    kind: 'team',
    slug: 'field',
    name: '현장운영',
    description: '설치, 유지보수, 고객 지원',
    color: '#10b981',
    departmentSlug: 'field-support',
    division: 'business',
  },
  { kind: 'team', slug: 'office', name: '총무', description: '인사, 회계, 구매', departmentSlug: 'general-affairs' },
]

/**
 * The ranks rise with seniority and leave gaps between them. `grades` takes its labels from here
 * in the same order.
 */
const gradeDefinitions: GradeDefinition[] = [
  { code: 'staff', label: '사원', rank: 10, aliases: ['주임'], is_executive: false },
  { code: 'senior', label: '선임', rank: 20, aliases: ['대리'], is_executive: false },
  { code: 'principal', label: '책임', rank: 30, aliases: ['과장', '차장'], is_executive: false },
  { code: 'director', label: '이사', rank: 80, aliases: [], is_executive: true },
  { code: 'ceo', label: '대표이사', rank: 100, aliases: ['대표'], is_executive: true },
]

/** Leads are 책임 and the others 사원, but for these. No definition covers "매니저". */
const gradesByTag: Record<string, string> = {
  'seongho.bae': '대표이사',
  'jiwoo.han': '선임',
  'doyun.lee': '선임',
  'garam.moon': '선임',
  'bora.hwang': '선임',
  'taekyung.yoon': '선임',
  'yujin.jung': '매니저',
}

/** The HR system feeds these teams so far. */
const teamsFedByHr = ['총무', '개발']

/**
 * Grants in `rights.ts` write such an id out as `unit-design`, so a change of this form has to be
 * made there too.
 */
const unitId = (slug: string) => `unit-${slug}`

function createUnit({ division, ...plan }: UnitPlan, people: Person[]): Unit {
  const members = people.filter(({ team }) => team === plan.name)
  // The first member whose role ends in "팀장" leads. Without one, `lead` is null and everybody is a
  // plain member.
  const lead = members.find(({ role }) => role.endsWith('팀장'))
  return {
    ...plan,
    id: unitId(plan.slug),
    parentId: division ? unitId(division) : null,
    lead: lead?.tag ?? null,
    members: new Map(members.map((person) => [person.tag, person === lead ? 'owner' : 'member'])),
    archived: false,
  }
}

function createPersonnelFile(person: Person, index: number): PersonnelFile {
  // Guests and accounts with an explicit type hold no grade, so they get neither a unit nor an
  // employee number here.
  if (person.kind === 'external' || person.accountType) return { grade: '' }
  const team = unitPlans.find(({ name }) => name === person.team)
  // A grade set by tag wins over the one that follows from the role. The employee number counts
  // from the place in the whole list: index 4 gives `B2104` in a team fed by HR. Inserting a
  // person earlier in the list shifts the numbers after it.
  return {
    grade: gradesByTag[person.tag] ?? (person.role.endsWith('팀장') ? '책임' : '사원'),
    jobFamily: team?.name,
    primaryUnitId: team && unitId(team.slug),
    employeeRef: teamsFedByHr.includes(person.team) ? `B${2100 + index}` : undefined,
    departedAt: person.departed ? person.lastSeenAt : undefined,
  }
}

export function seedOrganisation(people: Person[]): Organisation {
  // The definitions are cloned so that editing them in one organisation leaves the constant as it
  // was for the next.
  return {
    units: new Map(unitPlans.map((plan) => [unitId(plan.slug), createUnit(plan, people)])),
    ceo: people.find(({ role }) => role === '대표')?.tag ?? null,
    personnel: new Map(people.map((person, index) => [person.tag, createPersonnelFile(person, index)])),
    gradeDefinitions: structuredClone(gradeDefinitions),
    grades: gradeDefinitions.map(({ label }) => label),
    ...seedRights(people),
  }
}
