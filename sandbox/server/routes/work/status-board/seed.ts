/*
 * Fills a new world's board with plausible past entries, so that it is not empty at the start. It
 * walks back from today day by day and, for each colleague, first decides whether they wrote, then
 * throws the dice for what they wrote and when. The result is the map that `writtenOf` hands out,
 * under the same `entryKey` that later writes use, so a real entry of today replaces a seeded one.
 */
import { isRestDay } from '~/foundation/dates/holidays'
import { colleagues } from '../../../../people/colleagues'
import { createDice } from '../../../../people/dice'
import { leaveOn } from '../../../company/leave'
import { dayMs, minuteMs, seoulDay } from '../../../company/seoul-time'
import type { World } from '../../../world/world'
import { daysOfHistory, entryKey, startOf } from './days'
import type { WrittenEntry } from './records'

/**
 * Keyed by the colleague's team. A team without a list here gets no seeded entries.
 */
const workOfTeams: Record<string, string[]> = {
  기획: [
    '성수 오픈 큐시트 정리',
    '고객 인터뷰 두 건 진행',
    '부산 전시관 안내 문구 검수',
    '다음 분기 로드맵 검토',
    '병원 순번 화면 요구사항 확정',
    '제주 라운지 일정표 작성',
  ],
  디자인: [
    '입구 화면 시안 B 수정',
    '안내 지도 색 대비 보정',
    '오픈 티저 모션 마무리',
    '포스터 인쇄 감리',
    '라운지 동선 스케치',
    '아이콘 세트 정리',
  ],
  개발: [
    '플레이어 메모리 누수 수정',
    '재생 목록 API 연동',
    '코드리뷰 3건 반영',
    '셋톱 펌웨어 호환 시험',
    '배포 전 회귀 점검',
    '장애 알림 기준 조정',
  ],
  현장운영: [
    '선착장 거치대 실측',
    '성수 매장 화면 4대 설치',
    '주말 재생 목록 교체',
    '고객 문의 12건 처리',
    '부산 현장 배선 점검',
    '설치팀 근무표 확정',
  ],
  영업: ['제주 라운지 제안서 발송', '선착장 2차 계약 협의', '신규 고객사 미팅', '유지보수 견적 갱신', '분기 수주 현황 정리'],
  총무: ['실외 디스플레이 견적 비교', '경비 정산 마감', '신규 입사자 장비 준비', '면접 일정 조율', '세금계산서 발행'],
}
const blockers = ['고객사 회신을 기다리고 있습니다.', '현장 출입 승인이 아직 나지 않았습니다.', '검토해 주실 분이 필요합니다.']

/** They write on every working day, but have not yet today: 지우's day is for whoever tries the board. */
const notYetToday = ['지우', '도윤', '은재', '동현']
/** They get more done than others, and are the ace more often. */
const busiest = ['하린', '서연', '현우']
/** The screens play on days off too. */
const onDuty = '수빈'

/** Six weeks of entries up to now. */
export async function seedEntries(world: World): Promise<Map<string, WrittenEntry>> {
  const now = world.now()
  const entries = new Map<string, WrittenEntry>()
  // Includes both ends, so with 42 days of history it covers 43 dates, today among them.
  for (let back = 0; back <= daysOfHistory; back++) {
    const day = seoulDay(now - back * dayMs)
    const away = await leaveOn(world, day)
    for (const { tag, given, team, departed } of colleagues) {
      const work = workOfTeams[team]
      if (!work || departed || !world.people.has(tag)) continue
      // Seeded with the distance from today, not with the date.
      const dice = createDice(`entry ${tag} ${back}`)
      // Those in the first list write on each earlier working day, whatever their leave; the
      // others write when not away, and then with a chance of 0.8.
      const writes = notYetToday.includes(given) ? back > 0 : !away.has(tag) && dice.chance(0.8)
      // On a day off `writes` is not looked at: the one on duty has an entry and nobody else does.
      if (isRestDay(day) ? given !== onDuty : !writes) continue

      // The first shuffled item becomes the plan and the done work comes from the rest, so one
      // entry does not name the same work twice.
      const [planned = '', ...others] = dice.shuffle(work)
      const doneCount = dice.between(1, 2) + Number(dice.chance(busiest.includes(given) ? 0.7 : 0.12))
      // A time between 9:00 and 12:00 in Seoul, but not later than now: at 10:00, a throw of 11:30
      // becomes 10:00.
      const sharedAt = Math.min(now, startOf(day) + dice.between(9 * 60, 12 * 60) * minuteMs)
      entries.set(entryKey(tag, day), {
        today: others.slice(0, doneCount).join('\n'),
        upcoming: planned,
        blockers: dice.chance(0.15) ? dice.pick(blockers) : '',
        source: dice.chance(0.25) ? 'ai-assisted' : 'manual',
        firstSharedAt: sharedAt,
        updatedAt: sharedAt,
      })
    }
  }
  return entries
}
