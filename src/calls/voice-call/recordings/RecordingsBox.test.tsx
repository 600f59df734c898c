import { act, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import type { TranscriptStatus } from '~/platform/bridge/tool-records/call-recordings'
import { RecordingsBox } from './RecordingsBox'

/**
 * Only the first row takes the given status and the others are done, so kept(2, 'processing') has
 * one row under way.
 */
const kept = (count: number, status: TranscriptStatus = 'done') =>
  Array.from({ length: count }, (_, place) => ({ id: `${place}`, peer_names: [`통화 ${place}`], status: place ? 'done' : status }))

const rows = () => screen.queryAllByText(/^통화 \d+$/)
const press = (name: string) => act(async () => fireEvent.click(screen.getByRole('button', { name })))

afterEach(() => void vi.useRealTimers())

test('recordings beyond the first hundred are reached, a hundred at a time', async () => {
  // The host holds 130 recordings. Limit 100 is filled, so more may follow; limit 200 brings 130,
  // which ends the paging.
  const listMyRecordings = vi.fn(async ({ limit = 0 }) => kept(Math.min(limit, 130)))
  standInApi({ voiceCall: { listMyRecordings } })
  await act(async () => render(<RecordingsBox />))
  expect(rows()).toHaveLength(100)

  vi.spyOn(console, 'warn').mockReturnValue()
  // A failed second page must leave the first 100 rows standing.
  listMyRecordings.mockRejectedValueOnce(new Error('offline'))
  await press('더 보기')
  expect(rows()).toHaveLength(100)
  await press('다시 시도')
  expect(rows()).toHaveLength(130)
  expect(screen.queryByRole('button', { name: '더 보기' })).toBeNull()
})

test('the list is read again for as long as one of them is being transcribed', async () => {
  vi.useFakeTimers()
  const listMyRecordings = vi.fn(async () => kept(2)).mockResolvedValueOnce(kept(2, 'processing'))
  standInApi({ voiceCall: { listMyRecordings } })
  await act(async () => render(<RecordingsBox />))
  expect(screen.getAllByText(/처리 중/)).toHaveLength(1)
  // The first 30 s bring the second read, which finds both rows done; the further 60 s would
  // expose a poll that went on.
  for (const ms of [30_000, 60_000]) await act(() => vi.advanceTimersByTimeAsync(ms))
  expect(screen.queryByText(/처리 중/)).toBeNull()
  expect(listMyRecordings).toHaveBeenCalledTimes(2)
})
