/*
 * Renders three leave tabs against a server that answers 503, and expects a retry button instead
 * of the message for an empty list. After a retry that succeeds with no records, that message has
 * to appear.
 */
import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { MyLeaveTab } from './mine/MyLeaveTab'
import { LeaveAdminTab } from './organisation/LeaveAdminTab'
import { LeaveRosterTab } from './organisation/LeaveRosterTab'

const scope = { year: 2031, refreshCount: 0, notify: vi.fn() }
const act = { onEdit: vi.fn(), onChanged: vi.fn() }
const me = { user_tag: 'ara', can_request: true, can_approve: true, can_admin: true }

test.each([
  ['own leave', () => <MyLeaveTab {...scope} {...act} />],
  ['the roster', () => <LeaveRosterTab {...scope} />],
  ['requests that wait', () => <LeaveAdminTab {...scope} {...act} refreshPresses={0} me={me} />],
])('%s that could not be read does not pass for none, and can be tried again', async (_what, tab) => {
  standInApi({ getSettings: async () => ({ server_url: 'https://talk.example', client_token: 'T' }) })
  const fetch = vi.fn(async () => Response.json({}, { status: 503 }))
  vi.stubGlobal('fetch', fetch)
  render(tab())
  // Waiting for the button comes first: while the tab is still loading, the check for the missing
  // message would pass without proving anything.
  const retry = await screen.findByRole('button', { name: '다시 시도' })
  expect(screen.queryByText(/없습니다/)).toBeNull()
  // One empty answer carries the fields for all three tabs.
  fetch.mockImplementation(async () => Response.json({ rows: [], requests: [], summary: {} }))
  fireEvent.click(retry)
  await waitFor(() => expect(screen.getAllByText(/없습니다/)).not.toHaveLength(0))
})
