import { act, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import type { ProposalStage } from '~/platform/bridge/tool-records/proposals'
import { useProposalList } from './use-proposal-list'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('what a colleague changes is shown at once, and many changes cause few readings', async () => {
  let stage: ProposalStage = 'lead'
  const list = vi.fn(async () => ({ proposals: [{ proposal_code: 'P1', stage }, { proposal_code: 'P2' }], facets: {} }))
  standInApi({ proposals: { list } })
  const { result } = renderHook(() => useProposalList('proposal'))
  await act(async () => {})
  list.mockClear()

  const change = (proposal?: object) => act(async () => emit(api.onProposalChanged, { proposal }))
  const shown = () => result.current.proposals.map((one) => `${one.proposal_code} ${one.stage}`)
  for (stage of ['proposing', 'negotiating', 'won'] as const) {
    await change({ proposal_code: 'P1', stage })
    expect(shown()).toEqual([`P1 ${stage}`, 'P2 lead'])
  }
  await change({ proposal_code: 'P2', lifecycle: 'pending' })
  expect([shown(), list.mock.calls.length]).toEqual([['P1 won'], 0])
  await act(async () => vi.advanceTimersByTimeAsync(10_000))
  expect([shown(), list.mock.calls.length]).toEqual([['P1 won', 'P2 lead'], 1])

  await change()
  expect(list, 'for a change that names nothing').toHaveBeenCalledTimes(2)
  await act(async () => emit(api.onWsReconnected, {}))
  expect(list, 'for what was missed').toHaveBeenCalledTimes(3)
})
