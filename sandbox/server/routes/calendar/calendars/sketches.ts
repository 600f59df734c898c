/*
 * Holds the starting events as plain data, from which the seeding code makes real ones. Days count
 * from today and hours are decimal, so the same entries suit whatever date the clock shows. The
 * groups are regular meetings, one crowded day and single events, joined into one list at the end.
 */
import type { RecurrenceRule } from '~/platform/bridge/tool-records/calendar'

/** An event of the company's calendars. People are named as their colleagues call them. */
export interface Sketch {
  title: string
  /**
   * Becomes the owner of the event. The seeding checks that this person exists in the world before
   * it makes anything.
   */
  by: string
  /** Without one it is private, in the owner's default calendar. */
  calendar?: string
  /** Days from today. */
  day?: number
  /** From and until; without them it lasts `days` whole days. */
  hours?: [number, number]
  /**
   * Read when there are no `hours`, and 1 if left out. With `day: 4, days: 4` the event covers the
   * fourth to the seventh day from today.
   */
  days?: number
  /** Makes it a weekly meeting. */
  weekdays?: number[]
  /**
   * For rhythms other than weekly. The first occurrence is searched from `day`, so a monthly rule
   * for the 25th with `day: -70` already has past occurrences.
   */
  recurrence?: Partial<RecurrenceRule>
  location?: string
  description?: string
  /**
   * False marks a date that takes up nobody's time, such as a deadline or an anniversary.
   */
  busy?: boolean
  /** Who has accepted, and who has not answered yet. */
  coming?: string[]
  /**
   * They are added after those in `coming` and keep the status that a new event gives them.
   */
  asked?: string[]
  /**
   * These attendees carry a name and an address instead of a colleague's tag, so they are not
   * among the participants who get reminders.
   */
  outside?: [name: string, email: string][]
  /** Minutes before. */
  remind?: number
}

/**
 * Weekdays count from Sunday as 0, so [1, 3, 5] is Monday, Wednesday and Friday, and hours [10,
 * 10.25] last from 10:00 to 10:15. A team's calendar id has to match the `team-` plus slug that
 * the seeding builds, or the event points to no calendar made there.
 */
const regular: Sketch[] = [
  { title: '전사 주간 회의', by: '예린', calendar: 'company', weekdays: [1], hours: [9.5, 10], location: '라운지' },
  { title: '기획팀 주간 점검', by: '지우', calendar: 'team-planning', weekdays: [2], hours: [10, 11], coming: ['하늘'], remind: 10 },
  {
    title: '개발 스탠드업',
    by: '현우',
    calendar: 'team-engineering',
    weekdays: [1, 3, 5],
    hours: [10, 10.25],
    coming: ['도윤', '가람', '은재'],
  },
  { title: '디자인 크리틱', by: '서연', calendar: 'team-design', weekdays: [4], hours: [16, 17.5], coming: ['지안', '보라', '지우'] },
  { title: '영업 파이프라인 점검', by: '채원', calendar: 'team-sales', weekdays: [3], hours: [9, 10], coming: ['유진'], asked: ['성호'] },
  {
    title: '현장 안전 브리핑',
    by: '하린',
    calendar: 'team-field',
    weekdays: [1, 4],
    hours: [8, 8.5],
    coming: ['민준', '수빈', '동현'],
    location: '자재 창고',
  },
  {
    title: '경비 정산 마감',
    by: '예린',
    calendar: 'company',
    day: -70,
    recurrence: { freq: 'MONTHLY', bymonthday: [25] },
    busy: false,
  },
  { title: '창립 기념일', by: '예린', calendar: 'company', day: 17, recurrence: { freq: 'YEARLY' }, busy: false },
]

/** On the day after tomorrow five of 지우's events overlap. */
const crowdedDay: Sketch[] = [
  { title: '성수 오픈 리허설', by: '하린', calendar: 'sites', day: 2, hours: [13, 17], coming: ['지우', '민준'], location: '성수 매장' },
  { title: '병원 대기 화면 시연', by: '도윤', calendar: 'team-engineering', day: 2, hours: [13.5, 15], asked: ['지우', '하린'] },
  { title: '콘텐츠 편성 검토', by: '하늘', calendar: 'team-planning', day: 2, hours: [14, 15], coming: ['지우'] },
  { title: '인쇄 감리 통화', by: '지우', day: 2, hours: [14, 15.5], outside: [['한빛인쇄 제작팀', 'print@hanbit.example']] },
  { title: '하반기 채용 면접', by: '예린', day: 2, hours: [14.5, 16], coming: ['현우'], asked: ['지우'], location: '소회의실' },
]

/**
 * An entry without `day` falls on today. Some begin in the past and are still running: `day: -2,
 * days: 8` lasts until the fifth day from now. One without `hours`, like the check-up on day 3,
 * takes the whole day.
 */
const single: Sketch[] = [
  {
    title: '제주 라운지 제안 미팅',
    by: '채원',
    calendar: 'sites',
    hours: [14, 15.5],
    coming: ['유진', '지우'],
    asked: ['서연'],
    outside: [['고은비', 'eunbi.ko@jeju-lounge.example']],
    location: '대회의실',
    description: '제안서 2안과 일정표를 함께 봅니다.\n견적은 미팅 뒤에 따로 보냅니다.',
  },
  { title: '큐시트 정리', by: '지우', hours: [11, 12] },
  { title: '치과', by: '도윤', hours: [15, 16] },
  { title: '은행 업무', by: '하린', hours: [12.5, 13.5] },
  { title: '협력사 단가 협의', by: '태경', hours: [10.5, 11.5], coming: ['나은'] },
  { title: '새벽 화면 교체', by: '동현', calendar: 'sites', day: 1, hours: [5.5, 8], coming: ['민준'], location: '한강 선착장' },
  { title: '포스터 시안 확정', by: '서연', day: 1, hours: [11, 12], asked: ['지우', '하린'], remind: 30 },
  { title: '건강 검진', by: '서연', day: 3 },
  { title: '부산 전시 설치 출장', by: '민준', calendar: 'sites', day: 4, days: 4, coming: ['동현'], asked: ['하린'], location: '부산' },
  { title: '런던 콘텐츠 촬영 출장', by: '하늘', calendar: 'sites', day: -2, days: 8, location: 'London' },
  { title: '애틀랜타 기기 인증 출장', by: '가람', calendar: 'sites', day: -1, days: 10, location: 'Atlanta' },
  { title: '분기 타운홀', by: '예린', calendar: 'company', day: 9, hours: [16, 18], asked: ['성호'], location: '라운지', remind: 60 },
  { title: '숲 팝업 현장 답사', by: '보라', calendar: 'sites', day: -4, hours: [10, 16], coming: ['지우'], location: '서울숲' },
  { title: '신규 입사자 환영 점심', by: '예린', calendar: 'company', day: -8, hours: [12, 13.5] },
  { title: '플레이어 정기 배포', by: '현우', calendar: 'team-engineering', day: 12, hours: [22, 23.5], asked: ['도윤', '은재'] },
]

/**
 * The order here is the order in which the events are created.
 */
export const sketches = [...regular, ...crowdedDay, ...single]
