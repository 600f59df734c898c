/*
 * Lists the permissions that can be granted, written by group for easy editing and flattened by
 * `seedCatalog` into one entry per permission. The roles in `rights.ts` name these keys as plain
 * text, so a renamed key has to be changed there as well.
 */
import type { CatalogEntry } from '../../server/company/rights'

/**
 * Each key begins with the name of its group, which is what a pattern such as `channels.*` in a
 * role relies on.
 */
const entriesByGroup: Record<string, [key: string, label: string, desc: string][]> = {
  org: [['org.settings.manage', '조직 설정 관리', '대표를 지정하고 직급 체계를 편집합니다.']],
  members: [
    ['members.invite', '회원 초대', '새 회원의 계정을 만듭니다.'],
    ['members.edit', '회원 정보 수정', '직급과 계정 유형을 바꿉니다.'],
    ['members.deactivate', '회원 상태 변경', '정지, 비활성, 퇴사, 재입사를 처리합니다.'],
    ['members.role.assign', '회원 역할 배정', '회원 상세에서 역할을 부여하고 회수합니다.'],
  ],
  teams: [
    ['teams.create', '팀 생성', '팀과 본부를 만듭니다.'],
    ['teams.edit', '팀 수정', '장을 지정하고, 팀과 본부를 전환하고, 통폐합합니다.'],
    ['teams.member.manage', '팀 멤버 관리', '팀에 멤버를 추가하고 제거합니다.'],
    ['teams.delete', '팀 보관', '팀을 목록에서 숨깁니다.'],
  ],
  groups: [
    ['groups.create', '그룹 생성', '정적 그룹과 동적 그룹을 만듭니다.'],
    ['groups.edit', '그룹 수정', '그룹의 이름, 설명, 규칙을 바꿉니다.'],
    ['groups.member.manage', '그룹 멤버 관리', '정적 그룹에 멤버를 추가하고 제거합니다.'],
    ['groups.delete', '그룹 보관', '그룹을 목록에서 숨깁니다.'],
  ],
  roles: [
    ['roles.create', '역할 생성', '커스텀 역할을 만듭니다.'],
    ['roles.edit', '역할 수정', '커스텀 역할의 권한을 바꿉니다.'],
    ['roles.delete', '역할 보관', '커스텀 역할을 목록에서 숨깁니다.'],
    ['roles.assign', '역할 배정', '사용자와 그룹에 역할을 부여하고 회수합니다.'],
  ],
  channels: [
    ['channels.create', '채널 개설', '공개 채널과 비공개 채널을 만듭니다.'],
    ['channels.archive', '채널 보관', '채널을 읽기 전용으로 보관합니다.'],
  ],
  messaging: [
    ['messaging.send', '메시지 보내기', '채널과 1:1 대화에 글을 씁니다.'],
    ['messaging.broadcast', '전체 공지', '모든 구성원에게 공지를 보냅니다.'],
  ],
  menu: [['menu.org-admin.view', '조직 관리 콘솔', '도구 목록에서 조직 · 권한 관리를 엽니다.']],
  plugins: [
    ['plugins.use', '도구 사용', '기본 제공 도구를 사용합니다.'],
    ['plugins.install', '도구 설치', '마켓에서 외부 도구를 설치합니다.'],
  ],
  legacy: [['legacy.reports.view', '이전 보고서 열람', '예전 그룹웨어의 보고서를 봅니다.']],
}

export function seedCatalog(): CatalogEntry[] {
  // Keeps the written order, groups first and then their entries. The first result has the group
  // `org` and the key `org.settings.manage`.
  return Object.entries(entriesByGroup).flatMap(([group, entries]) => entries.map(([key, label, desc]) => ({ group, key, label, desc })))
}
