/*
 * Renders the audit dialog over a mocked host service and reads what it shows. The one test walks
 * through a good load, a failed refresh and a good refresh in turn, so its steps depend on their
 * order.
 */
import { render, screen, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { visionContext } from '../testing/vision-context'
import { AgentAuditLogDialog } from './AgentAuditLogDialog'

test('the log of agents stands newest first, and comes back after a failure', async () => {
  // Oldest first, as the host sends them; the dialog turns them round. The middle one has only
  // `_raw`.
  const lines = [
    { at: '2026-03-05T01:00:00.000Z', method: 'next', id: 'c1', ok: true },
    { _raw: '{"half' },
    { at: '2026-03-05T01:02:03.000Z', method: 'deleteItem', id: 'c2', ok: false, error: 'unknown method: deleteItem' },
  ]
  const service = vi.fn(async (): Promise<unknown> => ({ ok: true, lines, total: 1000 }))
  const { context } = await visionContext(service)
  render(<AgentAuditLogDialog ctx={context} onClose={vi.fn()} />)
  const rows = await screen.findAllByRole('listitem')
  // A row's text runs together as time, method, id and error. Only the seconds of the time are
  // matched, since the hour depends on the time zone.
  expect(rows.map((row) => row.textContent)).toEqual([
    expect.stringMatching(/:03deleteItemc2unknown method: deleteItem$/),
    '??{"half',
    expect.stringMatching(/:00nextc1$/),
  ])
  expect(screen.getAllByRole('img', { name: '실패' })).toHaveLength(1)
  expect(service).toHaveBeenCalledWith('agent.read-audit', { lines: 200 })

  // Just the next call fails, and without an error text, hence 'unknown' below. The call after it
  // gets the three lines again.
  service.mockResolvedValueOnce({ ok: false })
  screen.getByRole('button', { name: '새로고침' }).click()
  await screen.findByText('로드 실패: unknown')
  expect(screen.getByText('최근 3 / 전체 1000건')).toBeTruthy()
  screen.getByRole('button', { name: '새로고침' }).click()
  await waitFor(() => expect(screen.getAllByRole('listitem')).toHaveLength(3))
})
