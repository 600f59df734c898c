/*
 * Makes the sample requests in memory by repeating five patterns a thousand times. The place in
 * the flattened list decides both id and date: place 0 gets PR-5000 and the latest day, place 1
 * PR-4999 and the day before, place 4999 PR-1.
 */
import { addDays } from '~/foundation/dates/local-days'

/**
 * The keys double as the status type below, so a new status starts here, together with its tone.
 */
export const statusTones = { '승인 대기': 'amber', 승인: 'sky', '집행 완료': 'emerald', 반려: 'rose' } as const

export interface SampleRequest {
  id: string
  item: string
  requester: string
  team: string
  amount: number
  wanted: Date
  status: keyof typeof statusTones
}

/**
 * Without `as const` each status would widen to string and no longer fit SampleRequest.
 */
const patterns = [
  { item: '55형 실외 디스플레이 2대', requester: '최민준', team: '현장운영', amount: 3_480_000, status: '승인 대기' },
  { item: '디자인 도구 연간 구독 6석', requester: '김서연', team: '디자인', amount: 2_136_000, status: '승인 대기' },
  { item: '시안 출력용 무광 용지 A2', requester: '김서연', team: '디자인', amount: 184_000, status: '승인' },
  { item: '개발용 모니터 27형 3대', requester: '이도윤', team: '개발', amount: 1_290_000, status: '집행 완료' },
  { item: '회의실 무선 마이크 교체', requester: '윤태경', team: '총무', amount: 412_000, status: '반려' },
] as const

/** Five thousand, the latest first. */
export const sampleRequests: SampleRequest[] = Array.from({ length: 1000 }, () => patterns)
  .flat()
  .map((pattern, place) => ({ ...pattern, id: `PR-${5000 - place}`, wanted: addDays(new Date(2026, 2, 20), -place) }))
