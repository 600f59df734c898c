/*
 * Works out how many days of leave somebody has and whether a request fits into them. A ledger
 * holds only what was granted; what is used or pending is summed from the leave records at each
 * call, so a change of status needs no booking. summaryOf joins the two, withSplit uses its result
 * to divide a vacation between company and personal days, and refuseUncovered then tests the
 * divided leave, so the split has to come first.
 */
import { type Leave, leaveOf } from '../../../company/leave'
import { employeesOf } from '../../../company/organisation'
import { seoulDay } from '../../../company/seoul-time'
import { Refusal } from '../../../refusal'
import { perWorld } from '../../../world/per-world'
import type { World } from '../../../world/world'

export const balanceLabels = { annual: '연차', monthly: '월차', company_vacation: '유급휴가' }
type BalanceKind = keyof typeof balanceLabels
export const balanceKinds: BalanceKind[] = ['annual', 'monthly', 'company_vacation']

/** What is granted to somebody without a ledger of their own. */
export const defaultLedger = {
  annual_granted: 15,
  annual_carried: 0,
  annual_adjust: 0,
  monthly_granted: 6,
  monthly_adjust: 0,
  company_vacation_granted: 3,
}

export type Ledger = typeof defaultLedger & { note?: string }

/**
 * Ledgers are kept per person and year, so a grant for one year leaves the others alone.
 */
export const ledgerKey = (tag: string, year: number) => `${tag} ${year}`

/** This year two of three employees have a ledger. */
export const ledgersOf = perWorld((world) => {
  const year = Number(seoulDay(world.now()).slice(0, 4))
  const ledgers = new Map<string, Ledger>()
  for (const [place, { tag }] of employeesOf(world).entries()) {
    // The fourth employee, at place 3, gets 18 days and 1.5 carried over. The third, at place 2,
    // gets no entry and falls back to the default ledger.
    const granted = { annual_granted: 15 + (place % 4), annual_carried: (place % 5) / 2, company_vacation_granted: 6 }
    if (place % 3 !== 2) ledgers.set(ledgerKey(tag, year), { ...defaultLedger, ...granted })
  }
  return ledgers
})

export const totalDays = ({ halfDay, workingDays }: Leave): number => (halfDay ? 0.5 : workingDays.length)

/** Leave across the new year is charged to the year in which it begins. */
export const yearOf = ({ startDate }: Leave): number => Number(startDate.slice(0, 4))

/**
 * A leave with a breakdown draws on two balances. Four days split into three company days and one
 * annual day charge 3 to company_vacation, 1 to annual and 0 to monthly.
 */
function chargeOf(leave: Leave, kind: BalanceKind): number {
  const { breakdown } = leave
  if (!breakdown) return leave.type === kind ? totalDays(leave) : 0
  if (kind === 'company_vacation') return breakdown.companyDays
  return kind === breakdown.personalSource ? breakdown.personalDays : 0
}

type Summary = Awaited<ReturnType<typeof summaryOf>>

export async function summaryOf(world: World, tag: string, year: number) {
  const own = [...(await leaveOf(world)).values()].filter((leave) => leave.tag === tag && yearOf(leave) === year)
  const ledger = ledgersOf(world).get(ledgerKey(tag, year)) ?? defaultLedger
  // Approved days alone reduce what remains; pending ones are reported beside it, and drafts,
  // rejected and cancelled leave count in neither. With 15 granted, 2 approved and 1 pending, 13
  // remain.
  function balance(kind: BalanceKind, granted: number) {
    const charged = (status: Leave['status']) => own.reduce((sum, leave) => sum + (leave.status === status ? chargeOf(leave, kind) : 0), 0)
    return { granted, used: charged('approved'), remaining: granted - charged('approved'), pending: charged('pending') }
  }
  return {
    annual: balance('annual', ledger.annual_granted + ledger.annual_carried + ledger.annual_adjust),
    monthly: balance('monthly', ledger.monthly_granted + ledger.monthly_adjust),
    company_vacation: balance('company_vacation', ledger.company_vacation_granted),
  }
}

export async function rosterOf(world: World, year: number) {
  return Promise.all(
    employeesOf(world).map(async ({ tag, name }) => ({
      user_tag: tag,
      display_name: name,
      has_ledger: ledgersOf(world).has(ledgerKey(tag, year)),
      summary: await summaryOf(world, tag, year),
    })),
  )
}

/** The company pays up to three days of a vacation, as far as those that are neither used nor asked for go. */
export function withSplit(leave: Leave, { company_vacation: { remaining, pending } }: Summary): Leave {
  if (!leave.breakdown) return leave
  // With 3 days remaining and none pending, a vacation of 4 gets 3 company days and 1 personal. If
  // those 3 are pending already, the company part is 0. The floor at zero matters when more is
  // pending than remains.
  const companyDays = Math.max(0, Math.min(totalDays(leave), remaining - pending, 3))
  return { ...leave, breakdown: { ...leave.breakdown, companyDays, personalDays: totalDays(leave) - companyDays } }
}

/** What already waits for approval counts against a new request, but not against the approval of one. */
export function refuseUncovered(leave: Leave, summary: Summary, step: 'submit' | 'approve'): void {
  if (leave.breakdown && totalDays(leave) > 5) throw new Refusal(400, '유급휴가는 한 번에 5일까지 쓸 수 있습니다.')
  if (leave.breakdown && leave.breakdown.personalDays > 2)
    throw new Refusal(400, '회사 유급휴가가 부족합니다. 개인 휴가는 2일까지만 더할 수 있습니다.')
  for (const kind of balanceKinds) {
    // Without the floor, an overdrawn balance would refuse leave that does not touch it, since a
    // charge of 0 is more than -1. On submission, 2 remaining with 1 pending leaves 1, so a
    // request for 2 days fails.
    const left = Math.max(0, summary[kind].remaining - (step === 'submit' ? summary[kind].pending : 0))
    if (chargeOf(leave, kind) > left) throw new Refusal(400, `쓸 수 있는 ${balanceLabels[kind]}가 ${left}일뿐입니다.`)
  }
}
