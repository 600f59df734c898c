import { perWorld } from '../world/per-world'
import type { World } from '../world/world'
import { employeesOf } from './organisation'

export const leaveTypeLabels = { annual: '연차', monthly: '월차', vacation: '유급휴가', special: '특별휴가' }

/** A plan or request for days off. Days are keys such as "2026-03-05". */
export interface Leave {
  id: string
  /** Whose leave it is. */
  tag: string
  type: keyof typeof leaveTypeLabels
  /** What a special leave is for. */
  specialLabel: string | null
  /** A draft is a plan that only its owner sees. */
  status: 'draft' | 'pending' | 'approved' | 'rejected' | 'cancelled'
  startDate: string
  /** The last day off. */
  endDate: string
  halfDay: 'am' | 'pm' | null
  /** The days between the two that are neither weekend nor holiday. */
  workingDays: string[]
  reason: string
  decisionNote: string
  /** Of paid vacation: how many days the company gives, and how many come out of which balance of the person. */
  breakdown: { companyDays: number; personalDays: number; personalSource: 'annual' | 'monthly' } | null
}

/** Everybody's, by id. */
export const leaveOf = perWorld(async (world): Promise<Map<string, Leave>> => {
  const { seedLeave } = await import('../../people/seeds/leave')
  return new Map(seedLeave(employeesOf(world), world.now()).map((leave) => [leave.id, leave]))
})

/** Who is off on a day, by tag. Only approved leave counts. */
export async function leaveOn(world: World, day: string): Promise<Map<string, Leave>> {
  const all = [...(await leaveOf(world)).values()]
  return new Map(
    all.filter(({ status, workingDays }) => status === 'approved' && workingDays.includes(day)).map((leave) => [leave.tag, leave]),
  )
}

/** What colleagues are told: "연차", "오후반차". */
export function leaveLabel({ type, halfDay }: Leave): string {
  return halfDay ? { am: '오전반차', pm: '오후반차' }[halfDay] : leaveTypeLabels[type]
}
