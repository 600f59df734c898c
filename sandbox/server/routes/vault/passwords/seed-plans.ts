/*
 * Describes the sample vaults as plain data: who has none, which folders there are, and which
 * entries with their grants and past. seedPasswords turns it into a store, filling in whatever a
 * plan leaves out. Times are counted in days from the world's present, so the entries are equally
 * old whenever a world begins. The order of the entries matters, since the seed reverses it to
 * store the oldest first.
 */
import type { PrincipalType, VaultLevel } from '~/platform/bridge/tool-records/passwords'
import type { AuditAction, StoredFolder } from './records'

/** Employees who have not set up a vault yet. */
export const withoutVault = ['donghyun.seo', 'bora.hwang', 'eunjae.jo']

/**
 * Days count back from now for age, ago and deletedAgo, and forward for expiresIn and the end of a
 * grant. A rotation of every 90 and ago 86 was therefore last done 86 days ago and falls due in 4,
 * while every 30 and ago 41 is 11 days overdue.
 */
export interface EntryPlan {
  /**
   * Needed only where something else refers to the entry: grantsOf looks for a message card with
   * this id and shares the entry with that channel's members. Without it the seed gives a fresh id
   * and no card can match.
   */
  id?: string
  /**
   * A person's tag. If the world has nobody by that tag, the whole plan is skipped.
   */
  owner: string
  title: string
  username: string
  /**
   * Left out, url and memo become empty text and tags an empty list, so a stored entry has all of
   * them.
   */
  url?: string
  memo?: string
  tags?: string[]
  /**
   * An id from folderPlans, copied to the entry unchecked, so a misspelt one would put the entry
   * in a folder that nobody can open.
   */
  folder?: string
  /** 3 by default. */
  version?: 1 | 2
  /**
   * Marks it for the owner alone; people it is shared with start without the mark.
   */
  isFavorite?: boolean
  /** In days. */
  rotation?: { every: number; ago: number }
  /**
   * In days, rounded down to midnight UTC. With 12, a world that begins at 18:00 gives an expiry
   * 11 days and 6 hours away.
   */
  expiresIn?: number
  /**
   * Days since creation, drawn between 40 and 300 if left out. The story counts forward from
   * there: with age 120, something on day 90 happened about 30 days ago. Without a rotation, the
   * password also counts as last changed at creation.
   */
  age?: number
  /**
   * Has to stay below 30, as the trash is purged after 30 days; an entry deleted 27 days ago lasts
   * only 3 more once the world begins. A drawn age starts at 40, so creation still comes before
   * deletion.
   */
  deletedAgo?: number
  /** The last is the number of days until it ends. */
  grants?: [PrincipalType, string, VaultLevel, number?][]
  /** The day after its creation, what happened, who did it, and whether as an administrator. */
  story?: [number, AuditAction, string, boolean?][]
}

/**
 * Owns all the folders and every entry built with mine; the entries of others reach this person
 * through grants.
 */
const me = 'jiwoo.han'

/**
 * A tree up to three deep: the pier's devices lie in the pier, which lies in the sites. The seed
 * copies each folder before storing it, because renaming changes the stored object and would
 * otherwise alter these plans for later worlds.
 */
export const folderPlans: readonly StoredFolder[] = [
  { id: 'vault-folder-sites', owner: me, name: '현장', parentId: null },
  { id: 'vault-folder-seongsu', owner: me, name: '성수', parentId: 'vault-folder-sites' },
  { id: 'vault-folder-pier', owner: me, name: '한강 선착장', parentId: 'vault-folder-sites' },
  { id: 'vault-folder-pier-devices', owner: me, name: '기기', parentId: 'vault-folder-pier' },
  { id: 'vault-folder-tools', owner: me, name: '업무 도구', parentId: null },
  { id: 'vault-folder-personal', owner: me, name: '개인', parentId: null },
]

/**
 * More is spread last, so a field given there wins over the owner, title and username set here.
 */
const mine = (title: string, username: string, more: Partial<EntryPlan> = {}): EntryPlan => ({ owner: me, title, username, ...more })

/** The newest first. */
export const entryPlans: readonly EntryPlan[] = [
  {
    id: 'vault-entry-seongsu-wifi',
    owner: 'garam.moon',
    title: '성수 현장 무선 공유기',
    username: 'admin',
    url: 'http://192.168.20.1',
    memo: '분전함 옆 선반. 재시작은 관리실에 먼저 알려 주세요.',
    tags: ['성수', '네트워크'],
    age: 30,
    story: [
      [0, 'entry.create', 'garam.moon'],
      [1, 'permission.grant', 'garam.moon'],
      [2, 'entry.reveal', 'minjun.choi'],
    ],
  },
  mine('성수 매장 관리 화면', 'jiwoo.han', {
    url: 'https://console.brevant.example/seongsu',
    memo: '오픈 주에는 하루 두 번 편성을 확인합니다.\n문제가 있으면 가람에게 연락.',
    tags: ['성수', 'CMS'],
    folder: 'vault-folder-seongsu',
    isFavorite: true,
    rotation: { every: 90, ago: 86 },
    age: 120,
    grants: [
      ['user', 'harin.park', 'manage'],
      ['user', 'haneul.ryu', 'use'],
      ['user', 'minjun.choi', 'edit', 20],
    ],
    story: [
      [0, 'entry.create', me],
      [1, 'permission.grant', me],
      [3, 'entry.view', 'harin.park'],
      [3, 'entry.reveal', 'harin.park'],
      [12, 'entry.url_open', 'haneul.ryu'],
      [20, 'entry.copy', 'haneul.ryu'],
      [34, 'entry.update', me],
      [40, 'permission.revoke', 'harin.park'],
      [60, 'permission.expire', me],
      [70, 'entry.delete', 'harin.park'],
      [70, 'entry.restore', me],
      [90, 'entry.view', 'hyunwoo.kang', true],
    ],
  }),
  mine('입구 미디어월 플레이어', 'player', {
    url: '10.20.4.11',
    tags: ['성수'],
    folder: 'vault-folder-seongsu',
    rotation: { every: 30, ago: 41 },
  }),
  mine('계산대 화면 원격 접속', 'remote', { tags: ['성수', '원격'], folder: 'vault-folder-seongsu', version: 1 }),
  mine('성수 출입 관리 시스템', 'brevant', {
    url: 'access.seongsu-tower.example',
    folder: 'vault-folder-seongsu',
    expiresIn: 45,
    memo: '임시 출입증은 전날 17시까지 신청.',
  }),
  mine('선착장 안내 화면', 'pier-admin', {
    url: 'https://pier.brevant.example/login',
    tags: ['선착장'],
    folder: 'vault-folder-pier',
    isFavorite: true,
    grants: [['role', 'role-channel-keeper', 'view']],
  }),
  mine('2번 기둥 카메라', 'viewer', { url: 'http://10.31.0.22', tags: ['선착장', '카메라'], folder: 'vault-folder-pier-devices' }),
  mine('승선장 셋톱박스', 'service', { folder: 'vault-folder-pier-devices', version: 1, rotation: { every: 180, ago: 60 } }),
  mine('선착장 공유기', 'admin', { url: 'http://10.31.0.1', folder: 'vault-folder-pier-devices', rotation: { every: 60, ago: 55 } }),
  mine('견적 시스템', 'jiwoo.han@brevant.example', {
    url: 'https://quotes.brevant.example',
    folder: 'vault-folder-tools',
    isFavorite: true,
  }),
  mine('폰트 구독', 'design@brevant.example', {
    url: 'https://fonts.example',
    tags: ['디자인', '구독'],
    folder: 'vault-folder-tools',
    expiresIn: 12,
    grants: [['user', 'seoyeon.kim', 'manage']],
  }),
  mine('사진 자료실', 'brevant-studio', {
    url: 'https://pictures.example/signin',
    tags: ['디자인', '구독'],
    folder: 'vault-folder-tools',
    grants: [['everyone', '', 'view']],
  }),
  mine('설문 도구', 'planning@brevant.example', { url: 'https://survey.example', folder: 'vault-folder-tools' }),
  mine('화상 회의실', 'room-3f', { url: 'https://meet.brevant.example', folder: 'vault-folder-tools', tags: ['회의'] }),
  mine('번역 서비스', 'jiwoo.han', { url: 'https://translate.example', folder: 'vault-folder-tools' }),
  mine('택배 접수', 'brevant2019', { url: 'https://parcel.example', folder: 'vault-folder-tools', version: 1 }),
  mine('전자세금계산서', 'brevant-tax', {
    url: 'https://invoice.example',
    folder: 'vault-folder-tools',
    rotation: { every: 365, ago: 30 },
  }),
  mine('지원사업 포털', 'brevant', { url: 'https://grants.example', memo: '공동인증서는 태경 자리의 금고에 있습니다.' }),
  mine('사내 위키 관리자', 'wiki-admin', { url: 'https://wiki.brevant.example/admin', tags: ['관리자'] }),
  mine('전시 참가 신청', 'brevant-expo', { url: 'https://expo.example/exhibitors', expiresIn: 75 }),
  mine('브랜드팀 파일 공유', 'partner-brevant', { url: 'https://share.brand.example', tags: ['성수', '고객'] }),
  mine('노트북 잠금 해제', 'jiwoo', { folder: 'vault-folder-personal', version: 2, isFavorite: true }),
  mine('사내 급여 명세', 'jiwoo.han', { url: 'https://pay.brevant.example', folder: 'vault-folder-personal', version: 2 }),
  mine('복지몰', 'jiwoo.han', { url: 'https://welfare.example', folder: 'vault-folder-personal', version: 2 }),
  mine('개인 메모 백업', 'jiwoo', { folder: 'vault-folder-personal', version: 2, memo: '분기마다 외장 디스크로 옮긴다.' }),
  mine('지난 팝업 매장 공유기', 'admin', { deletedAgo: 3, tags: ['팝업'] }),
  mine('옛 예약 시스템', 'booking', { url: 'https://booking.example', deletedAgo: 12, version: 1 }),
  mine('체험판 편집기', 'trial@brevant.example', { deletedAgo: 27, version: 2 }),
  {
    owner: 'harin.park',
    title: '현장 장비 창고 잠금장치',
    username: '창고 A',
    memo: '비 오는 날은 문을 끝까지 밀어야 잠깁니다.',
    tags: ['현장'],
    grants: [['user', me, 'use']],
  },
  {
    owner: 'seoyeon.kim',
    title: '디자인 공용 계정',
    username: 'studio',
    url: 'https://boards.example',
    tags: ['디자인'],
    grants: [['user', me, 'edit']],
  },
  {
    owner: 'taekyung.yoon',
    title: '사무용품 주문',
    username: 'brevant-office',
    url: 'https://office-supply.example',
    rotation: { every: 90, ago: 88 },
    grants: [
      ['user', me, 'manage'],
      ['user', 'haneul.ryu', 'use'],
    ],
  },
  {
    owner: 'naeun.kwon',
    title: '법인카드 조회',
    username: 'brevant-card',
    url: 'https://card.example/corporate',
    grants: [['role', 'role-member', 'view']],
  },
]
