/*
 * Plays visits through the store while recordVisits runs and compares the chips that the strip
 * draws, from the empty hint to the limit of ten and a shortened channel list.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { beforeEach, expect, it, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { sampleChannel } from '~/foundation/store/testing/sample-channel'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { RecentChannelStrip } from './RecentChannelStrip'
import { recordVisits } from './record-visits'

const { setCurrentChannel } = useAppStore.getState()
const chips = () => screen.queryAllByRole('button').map((chip) => chip.textContent)

beforeEach(() => {
  standInApi()
  const channels = Array.from({ length: 12 }, (_, number) => sampleChannel(`c${number}`))
  useAppStore.setState({ ...useAppStore.getInitialState(), channels })
})

it('offers the ten channels opened last, and no other conversations', () => {
  const pick = vi.fn()
  render(<RecentChannelStrip onPick={pick} />)
  expect(screen.getByText('최근 본 채널이 여기 표시됩니다')).toBeTruthy()
  const stop = recordVisits()
  act(() => {
    // Eleven visits, c0 to c10, are one more than the strip shows, so c0 gets no chip for now.
    for (let number = 0; number < 11; number++) setCurrentChannel(`c${number}`)
    // None of these is the slug of a listed channel, so no chip may come of them.
    for (const other of ['dm:minjun', '__direct__', null]) setCurrentChannel(other)
  })
  stop()
  // Recording has ended, so c11 becomes current without getting a chip.
  act(() => setCurrentChannel('c11'))
  expect(chips()).toEqual(['c10', 'c9', 'c8', 'c7', 'c6', 'c5', 'c4', 'c3', 'c2', 'c1'])

  // The visit to c0 was still remembered beyond the ten chips, and it moves up once the other
  // channels are gone.
  act(() => useAppStore.setState({ channels: [sampleChannel('c3'), sampleChannel('c0')] }))
  fireEvent.click(screen.getByText('c0'))
  expect([chips(), pick.mock.calls]).toEqual([['c3', 'c0'], [['c0']]])
})
