// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import { setShowMessageDetails, useShowMessageDetails, visiblePayload } from './details'

// Keys the row shows anyway are dropped, and so are null values, which leaves nothing of the
// second payload. The empty note stays: an empty string is still a value.
it.each([
  [null, null],
  [{ msg_type: 'report', notification_id: '1', attachments: [], report: null }, null],
  [
    { msg_type: 'report', report: { rev: 1 }, note: '' },
    { report: { rev: 1 }, note: '' },
  ],
])('shows of the payload %j only %j', (payload, visible) => {
  expect(visiblePayload(payload)).toEqual(visible)
})

it('tells every row at once when the developer option changes', () => {
  const { result } = renderHook(useShowMessageDetails)
  expect(result.current).toBe(false)
  // Nothing renders the hook again from outside, so the new value has to reach it through its own
  // subscription.
  act(() => setShowMessageDetails(true))
  expect(result.current).toBe(true)
})
