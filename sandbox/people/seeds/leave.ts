/*
 * Plans leave for each employee over the current Seoul year and the first quarter of the next.
 * `seedLeave` lists the working days, `spread` gives each wish its own run of them, `statusOf`
 * draws a status by where the start lies from today, and `createLeave` makes the record. Leave
 * that would touch today is dropped first, which leaves room for the fixed afternoon off of the
 * people in `offThisAfternoon`.
 */
import type { Leave } from '../../server/company/leave'
import { dayMs, seoulDay } from '../../server/company/seoul-time'
import { workingDaysBetween } from '../../server/company/working-days'
import { createDice, type Dice } from '../dice'
import type { Person } from '../types'

/** A kind of leave, and how many working days it takes. */
type Wish = Pick<Leave, 'type' | 'reason'> & Partial<Leave> & { days: number }

const dayOff: Wish = { type: 'annual', days: 1, reason: '개인 사정' }
const afternoonOff: Wish = { type: 'annual', days: 1, halfDay: 'pm', reason: '은행 업무' }
const trip: Wish = { type: 'annual', days: 3, reason: '가족 여행' }
const everybodysWishes: Wish[] = [
  dayOff,
  afternoonOff,
  trip,
  { type: 'annual', days: 1, halfDay: 'am', reason: '병원 진료' },
  { type: 'monthly', days: 1, reason: '' },
  { type: 'vacation', days: 5, reason: '장기 휴가', breakdown: { companyDays: 3, personalDays: 2, personalSource: 'annual' } },
]
const rareWishes: Wish[] = [
  { type: 'special', days: 2, specialLabel: '경조사', reason: '동생 결혼식' },
  { type: 'special', days: 1, specialLabel: '건강검진', reason: '' },
]

/** Leave is seeded up to the end of March of next year. */
const lastDayOfNextYear = '03-31'
/** Everybody has written this morning, so nobody is off for the whole of today. */
const offThisAfternoon = ['garam.moon', 'bora.hwang']
const rejectionNote = '현장 설치 일정과 겹칩니다. 한 주 뒤로 옮겨 주세요.'

/** So that approvers have something to decide in the last days of a year too. */
const filedLateWithinMs = 14 * dayMs

/**
 * Both days are written as YYYY-MM-DD, so comparing them as text also compares them in time.
 */
function statusOf(start: string, today: string, dice: Dice): Leave['status'] {
  if (start > today) return dice.pick(['approved', 'approved', 'pending', 'draft'] as const)
  // Date-only text parses as midnight UTC, so the gap is in whole days: a start 14 days ago may
  // still be pending, one 15 days ago is settled.
  if (Date.parse(today) - Date.parse(start) <= filedLateWithinMs) return dice.pick(['approved', 'pending'] as const)
  return dice.chance(0.88) ? 'approved' : dice.pick(['rejected', 'cancelled'] as const)
}

/**
 * `days` only serves the planning and is kept out of the record. The wish is spread after the
 * nulls so that it can replace them, and cloned so that no two people share a `breakdown`.
 */
function createLeave(tag: string, { days: _days, ...wish }: Wish, workingDays: string[], status: Leave['status']): Leave {
  const [startDate = ''] = workingDays
  return {
    id: `leave-${tag}-${startDate}`,
    tag,
    specialLabel: null,
    halfDay: null,
    breakdown: null,
    ...structuredClone(wish),
    status,
    startDate,
    endDate: workingDays.at(-1) ?? startDate,
    workingDays,
    decisionNote: status === 'rejected' ? rejectionNote : '',
  }
}

/** Gives each wish a stretch of the days to itself, so that no two overlap. */
function spread(wishes: Wish[], days: string[], dice: Dice): { wish: Wish; days: string[] }[] {
  const stretch = Math.floor(days.length / wishes.length)
  return dice.shuffle(wishes).map((wish, place) => {
    // The offset leaves room for the whole wish. With 240 days and 6 wishes a stretch is 40, so a
    // wish of 5 days starts at most 35 in and ends on the stretch's last day. A stretch must be at
    // least as long as its longest wish.
    const first = place * stretch + dice.between(0, stretch - wish.days)
    return { wish, days: days.slice(first, first + wish.days) }
  })
}

export function seedLeave(employees: Person[], now: number): Leave[] {
  const dice = createDice('leave')
  const today = seoulDay(now)
  const year = Number(today.slice(0, 4))
  const thisYear = workingDaysBetween(`${year}-01-01`, `${year}-12-31`)
  const nextYear = workingDaysBetween(`${year + 1}-01-01`, `${year + 1}-${lastDayOfNextYear}`)

  return employees.flatMap(({ tag }, place) => {
    // Employees 0, 4, 8 and so on get a seventh wish, which makes their stretches shorter.
    const wishes = place % 4 === 0 ? [...everybodysWishes, dice.pick(rareWishes)] : everybodysWishes
    const planned = [...spread(wishes, thisYear, dice), ...spread([dice.pick([...everybodysWishes, ...rareWishes])], nextYear, dice)]
      .filter(({ days }) => !days.includes(today))
      .map(({ wish, days }) => createLeave(tag, wish, days, statusOf(days[0] ?? today, today, dice)))
    // On a weekend or another day without work, today is not in `thisYear` and nobody gets the
    // extra afternoon.
    const leavesAtNoon = offThisAfternoon.includes(tag) && thisYear.includes(today)
    return leavesAtNoon ? [...planned, createLeave(tag, afternoonOff, [today], 'approved')] : planned
  })
}
