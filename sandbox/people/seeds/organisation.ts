import type { Assignment, Organisation, Role, Unit } from '../../server/company/organisation'
import type { Person } from '../types'

type UnitPlan = Pick<Unit, 'slug' | 'name' | 'kind' | 'description' | 'color'> & { division?: string }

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
    division: 'studio',
  },
  { kind: 'division', slug: 'business', name: '사업본부', description: '고객을 만나고 현장을 운영합니다.', color: '#0d9488' },
  { kind: 'team', slug: 'sales', name: '영업', description: '제안, 견적, 계약', color: '#f59e0b', division: 'business' },
  { kind: 'team', slug: 'field', name: '현장운영', description: '설치, 유지보수, 고객 지원', color: '#10b981', division: 'business' },
  { kind: 'team', slug: 'office', name: '총무', description: '인사, 회계, 구매' },
]

const roles: Omit<Role, 'id'>[] = [
  { slug: 'super-admin', name: '최고 관리자', description: '모든 권한을 가집니다.', system: true, permissions: ['*'] },
  {
    slug: 'people-desk',
    name: '구성원 담당',
    description: '새 구성원을 초대하고 팀에 배정합니다.',
    system: false,
    permissions: ['menu.org-admin.view', 'members.invite', 'members.edit', 'teams.member.manage'],
  },
]

const unitId = (slug: string) => `unit-${slug}`

function createUnit({ division, ...plan }: UnitPlan, people: Person[]): Unit {
  const members = people.filter(({ team }) => team === plan.name)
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

function grantsTo({ tag, firstRoles = [] }: Person): Assignment[] {
  return firstRoles.map((roleSlug) => ({ id: `grant-${tag}-${roleSlug}`, principal: { type: 'user', id: tag }, roleSlug }))
}

export function seedOrganisation(people: Person[]): Organisation {
  return {
    units: new Map(unitPlans.map((plan) => [unitId(plan.slug), createUnit(plan, people)])),
    ceo: people.find(({ role }) => role === '대표')?.tag ?? null,
    roles: new Map(roles.map((role) => [role.slug, { ...structuredClone(role), id: `role-${role.slug}` }])),
    assignments: new Map(people.flatMap(grantsTo).map((grant) => [grant.id, grant])),
  }
}
