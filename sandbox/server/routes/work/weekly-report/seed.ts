/*
 * Makes up ten weeks of weekly reports for the employees of the listed teams. For each writer the
 * weeks are walked from the present one backwards, some are skipped, and the others become entries
 * keyed by person and ISO week. Chance comes from dice made per writer, so the order of the draws
 * is part of the result.
 */
import { createDice, type Dice } from '../../../../people/dice'
import type { Person } from '../../../../people/types'
import { employeesOf } from '../../../company/organisation'
import { dayMs, hourMs, seoulDay, seoulMidnight, seoulWeekday } from '../../../company/seoul-time'
import { isoTime } from '../../../world/iso-time'
import type { World } from '../../../world/world'
import type { SeededEntry } from '../../shell/shared-plugin-data'

export const reportsChannel = 'weekly-reports'

const seededWeeks = 10
/**
 * These people have no report for the current week; their earlier weeks are left to chance like
 * everybody's.
 */
const yetToWrite = ['jiwoo.han', 'harin.park', 'minjun.choi', 'subin.oh']
/**
 * With weeksAgo 4, the reports of weeks 5 to 9 back name the former team, and those of weeks 0 to
 * 4 the present one.
 */
const changeOfTeam = { tag: 'subin.oh', formerTeam: '기획', weeksAgo: 4 }

/**
 * The keys decide who writes reports at all and also become the registered teams. Each list needs
 * more than four texts, or sectionsOf has none left to plan.
 */
const workByTeam: Record<string, string[]> = {
  기획: [
    '전시관 동선 시나리오 정리',
    '고객 인터뷰 질문지 작성',
    '전시관 콘텐츠 편성표 조정',
    '오픈 일정 고객 협의',
    '콘텐츠 검수 기준 정리',
  ],
  디자인: ['입구 화면 시안 수정', '모션 가이드 정리', '안내 사인 시안 검토', '세로 화면 템플릿 제작', '인쇄 색상 교정'],
  개발: ['플레이어 재생 오류 수정', '관리 화면 API 정리', '펌웨어 배포 자동화', '플레이어 배포 점검', 'API 응답 속도 개선'],
  영업: ['병원 견적 제출', '신규 고객 미팅', '유지보수 계약 갱신', '제안서 견적 보완', '고객 시연 준비'],
  현장운영: ['선착장 화면 설치', '전시관 정기 점검', '거치대 교체 작업', '고객 문의 처리', '설치 자재 점검'],
  총무: ['월 마감 정산', '장비 구매 발주', '입사자 장비 준비', '법인카드 정산 확인', '사무실 소모품 발주'],
}
const issues = ['자재 납품이 사흘 늦어짐', '고객 확인이 늦어 일정 조정 필요', '다음 주 인원 부족', '현장 네트워크가 불안정함']
const notes = ['금요일 오후 반차', '문의 12건 처리', '외근 2회']

/** The ISO week of a Monday in Seoul, which is counted by its Thursday. */
function weekOf(monday: number): string {
  // The Thursday settles the year too: for Monday 2024-12-30 it is 2025-01-02, which gives
  // 2025-W01.
  const thursday = seoulDay(monday + 3 * dayMs)
  const year = thursday.slice(0, 4)
  // Both dates parse as UTC midnights, so the difference is whole days. For 2026-03-05 that is 63
  // days after New Year, 63 / 7 + 1 = 10, hence 2026-W10.
  const week = Math.floor((Date.parse(thursday) - Date.parse(year)) / (7 * dayMs)) + 1
  return `${year}-W${String(week).padStart(2, '0')}`
}

function sectionsOf(team: string, dice: Dice) {
  // Done work comes from the first four shuffled texts and plans from the fifth on, so no text is
  // in both.
  const work = dice.shuffle(workByTeam[team] ?? [])
  const items = (section: string, texts: string[]) => texts.map((text, place) => ({ id: `${section}-${place}`, text, source: 'manual' }))
  return {
    done: items('done', work.slice(0, dice.between(1, 4))),
    plans: items('plans', work.slice(4)),
    issues: items('issues', dice.chance(0.35) ? [dice.pick(issues)] : []),
    notes: items('notes', dice.chance(0.25) ? [dice.pick(notes)] : []),
  }
}

function reportsOf({ tag, name, team: presentTeam }: Person, now: number): SeededEntry[] {
  const dice = createDice(`weekly reports of ${tag}`)
  // Steps back to Monday: a Wednesday, 3, gives (3 + 6) % 7 = 2 days, and a Sunday, 0, gives 6.
  const thisMonday = seoulMidnight(now) - ((seoulWeekday(now) + 6) % 7) * dayMs
  return Array.from({ length: seededWeeks }, (_, weeksAgo) => weeksAgo).flatMap((weeksAgo) => {
    if (weeksAgo === 0 ? yetToWrite.includes(tag) : dice.chance(0.15)) return []
    const team = tag === changeOfTeam.tag && weeksAgo > changeOfTeam.weeksAgo ? changeOfTeam.formerTeam : presentTeam
    const monday = thisMonday - weeksAgo * 7 * dayMs
    const period = weekOf(monday)
    // Submitted on the week's Wednesday between 10 and 17 o'clock. Early in the current week that
    // is still ahead, so the time is held to an hour ago at the latest.
    const at = Math.min(monday + 2 * dayMs + dice.between(10, 17) * hourMs, now - hourMs)
    const submission = { status: 'submitted', updated_at: isoTime(at), submitted_at: isoTime(at), channel_slug: reportsChannel }
    const value = { period, user_tag: tag, display_name: name, team, sections: sectionsOf(team, dice), ...submission }
    return { key: `report:${tag}:${period}`, value, by: tag, at }
  })
}

export function seedReports(world: World): SeededEntry[] {
  const now = world.now()
  const writers = employeesOf(world).filter(({ team }) => team in workByTeam)
  // The team list is dated 70 days back, before even the oldest report, which falls in the week
  // that began nine weeks before this Monday.
  return [
    { key: 'registered-teams', value: Object.keys(workByTeam), by: 'yerin.shin', at: now - seededWeeks * 7 * dayMs },
    ...writers.flatMap((person) => reportsOf(person, now)),
  ]
}
