/*
 * Talks to the leave routes of the server. The JSON reads pass through readers from the records,
 * so callers get typed requests, summaries and roster rows. readPlan builds on the yearly read of
 * the user's own leave to find a draft again. Nothing in leaveApi raises leaveChanged.
 */
import { reasonIn } from '~/foundation/server/refusal-text'
import { createRouteClient } from '~/foundation/server/route-client'
import { routePath } from '~/foundation/server/route-path'
import { createWindowSignal } from '~/foundation/window/window-signal'
import { fieldOf, listOf, recordOf } from '~/platform/bridge/json-fields'
import {
  type LeaveRequest,
  type LeaveRequestBody,
  type LeaveStatus,
  type LedgerPatch,
  readLeaveRequest,
  readLeaveSummary,
  readLeaveWhoami,
  readRosterRow,
} from './records'

const client = createRouteClient('/api/v1/leave', reasonIn('detail', 'error'))

const readRequests = fieldOf('requests', listOf(readLeaveRequest))
const readOwnLeave = recordOf({ summary: readLeaveSummary, requests: listOf(readLeaveRequest) })

/** The user's other windows are told of each change to a request or the ledger. */
export const leaveChanged = createWindowSignal('leave-changed')

export const leaveApi = {
  whoami: () => client.get('/whoami', { read: readLeaveWhoami }),
  me: (year: number) => client.get('/me', { query: { year }, read: readOwnLeave }),
  // Pending requests are included unless the caller says otherwise, and the flag travels as text,
  // '1' or '0'.
  calendar: (start: string, end: string, includePending = true) =>
    client.get('/calendar', { query: { start, end, include_pending: includePending ? '1' : '0' }, read: readRequests }),
  balances: (year: number) => client.get('/balances', { query: { year }, read: fieldOf('rows', listOf(readRosterRow)) }),
  requests: (status?: LeaveStatus, year?: number) => client.get('/requests', { query: { status, year }, read: readRequests }),

  create: (body: LeaveRequestBody) => client.post('/requests', { body }),
  update: (id: string, body: LeaveRequestBody) => client.put(routePath`/requests/${id}`, { body }),
  submitDraft: (id: string) => client.post(routePath`/requests/${id}/submit`),
  recall: (id: string) => client.post(routePath`/requests/${id}/recall`),
  remove: (id: string) => client.delete(routePath`/requests/${id}`),
  approve: (id: string, note = '') => client.post(routePath`/requests/${id}/approve`, { body: { note } }),
  reject: (id: string, note = '') => client.post(routePath`/requests/${id}/reject`, { body: { note } }),
  cancel: (id: string) => client.post(routePath`/requests/${id}/cancel`),

  // The year goes into the query, since the path names only the person.
  patchLedger: (userTag: string, year: number, body: LedgerPatch) =>
    client.patch(routePath`/balances/${userTag}`, { query: { year }, body }),
  exportXlsx: (year: number) => client.download('/export.xlsx', 'leave.xlsx', { query: { year }, errorText: reasonIn() }),
}

/** The plan as it is stored now, which may have moved to a year beside its own. None once it is submitted or gone. */
export async function readPlan({ id, start_date }: LeaveRequest): Promise<LeaveRequest | undefined> {
  // The date begins with its year: '2026-12-30' gives 2026, and the loop asks for 2026, 2025 and
  // then 2027.
  const year = Number(start_date.slice(0, 4))
  for (const place of [year, year - 1, year + 1]) {
    // The years are asked one after another, and a hit spares the remaining requests. A failed
    // load rejects the whole search, so a caller can tell it from a plan that isn't there.
    const { requests } = await leaveApi.me(place)
    // The id alone isn't enough: a request that is past the draft stage no longer counts as a
    // plan.
    const plan = requests.find((request) => request.id === id && request.status === 'draft')
    if (plan) return plan
  }
  return undefined
}
