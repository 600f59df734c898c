/*
 * Defines how leave records are read from JSON, along with the bodies that are sent back. The
 * readers are the single source: the record types are derived from them through Read, so a field
 * added to a reader appears in its type as well. Smaller readers for balances and breakdowns are
 * nested in the larger ones.
 */
import { idOf, listOf, oneOf, orElse, type Read, recordOf, recordOrDefaults, textOf } from '~/platform/bridge/json-fields'

export const leaveTypeOrder = ['annual', 'monthly', 'vacation', 'special'] as const
export const personalSources = ['annual', 'monthly'] as const
const halfDays = ['am', 'pm'] as const

/**
 * Accepts the form 2025-03-01 alone; 2025-3-1 gives undefined. The fixed width lets other code
 * compare dates as plain strings, as offeredActions does, and cut the year from the first four
 * characters.
 */
const dayKeyOf = (value: unknown) => textOf(value)?.match(/^\d{4}-\d{2}-\d{2}$/)?.[0]

/** How the days of a paid vacation are charged. */
const readBreakdown = recordOf({ company_days: 0, personal_days: 0, personal_source: orElse(oneOf(personalSources), 'monthly') })

export const readLeaveRequest = recordOf({
  id: idOf,
  user_tag: '',
  display_name: '',
  type: oneOf(leaveTypeOrder),
  type_label: '',
  special_label: '',
  /** A draft is a plan, which only its owner sees. */
  status: oneOf(['draft', 'pending', 'approved', 'rejected', 'cancelled']),
  start_date: dayKeyOf,
  /** The last day off. */
  end_date: dayKeyOf,
  half_day: orElse(oneOf(halfDays), null),
  total_days: 0,
  /** The calendars show the request on exactly these days. */
  working_days: listOf(dayKeyOf),
  reason: '',
  decision_note: '',
  breakdown: orElse(readBreakdown, null),
})

const readBalance = recordOrDefaults({ granted: 0, used: 0, remaining: 0, pending: 0 })
export const readLeaveSummary = recordOf({ annual: readBalance, monthly: readBalance, company_vacation: readBalance })

export const readLeaveWhoami = recordOf({ user_tag: '', can_request: false, can_approve: false, can_admin: false })

export const readRosterRow = recordOf({
  user_tag: textOf,
  display_name: '',
  /** False while the granted days are the server's defaults. */
  has_ledger: false,
  summary: readLeaveSummary,
})

export type LeaveRequest = Read<typeof readLeaveRequest>
export type LeaveType = LeaveRequest['type']
export type LeaveStatus = LeaveRequest['status']
export type HalfDay = (typeof halfDays)[number]
export type PersonalSource = (typeof personalSources)[number]
export type LeaveBreakdown = Read<typeof readBreakdown>
export type LeaveBalance = Read<typeof readBalance>
export type LeaveSummary = Read<typeof readLeaveSummary>
export type LeaveWhoami = Read<typeof readLeaveWhoami>
export type LeaveRosterRow = Read<typeof readRosterRow>

/**
 * The picked fields follow LeaveRequest, so a change to its reader reaches this body, too.
 */
export interface LeaveRequestBody extends Pick<LeaveRequest, 'type' | 'start_date' | 'end_date' | 'half_day'> {
  personal_source?: PersonalSource
  special_label?: string
  reason?: string
  /** False keeps it as a plan. */
  submit: boolean
}

/**
 * The literal 0 types make the compiler refuse a carried or adjusted amount, which would be
 * counted on top of granted days that already include it.
 */
export interface LedgerPatch {
  display_name: string
  annual_granted: number
  annual_carried: 0
  annual_adjust: 0
  monthly_granted: number
  monthly_adjust: 0
  company_vacation_granted: number
  note?: string
}
