/*
 * Checks that a slow answer for a notice pressed earlier does not replace the one pressed last.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { SignRequestList } from './SignRequestList'

it('shows the notice that was pressed last, whichever arrives last', async () => {
  // Holds each answer back by id, so the test decides the order in which they arrive.
  const answers = new Map<string, () => void>()
  standInApi({
    ackRequests: {
      get: (id: string) =>
        new Promise((resolve) => {
          answers.set(id, () => resolve({ id, title: `${id} 본문`, body: '', status: 'open', signature_mode: 'click' }))
        }),
    },
  })
  const items = ['안전 수칙', '휴가 규정'].map((id) => ({
    id,
    title: id,
    requester_tag: 'harin',
    requester_name: null,
    channel_slug: null,
    deadline: null,
  }))
  render(<SignRequestList items={items} />)
  for (const { id } of items) fireEvent.click(screen.getByRole('button', { name: new RegExp(id) }))
  // The second notice is answered first and opens; the late answer for the first must then change
  // nothing.
  await act(async () => answers.get('휴가 규정')?.())
  await screen.findByRole('dialog', { name: '휴가 규정 본문' })
  await act(async () => answers.get('안전 수칙')?.())
  expect(screen.queryByRole('dialog', { name: '안전 수칙 본문' })).toBeNull()
})
