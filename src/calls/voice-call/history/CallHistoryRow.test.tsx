/*
 * Renders a history row from records that differ in a few fields and compares the labels of its
 * buttons, in order, with the expected ones.
 */
import { render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { CallHistoryRow } from './CallHistoryRow'
import type { CallHistoryEntry } from './database'

const call: CallHistoryEntry = {
  call_id: 'room',
  peer_tag: 'harin.park',
  peer_display_name: '박하린',
  direction: 'outgoing',
  end_reason: 'normal',
  duration_sec: 0,
  initiated_at: '2026-03-05T05:00:00.000Z',
  ended_at: '2026-03-05T05:00:00.000Z',
  channel_slug: null,
  audio_url: null,
  transcript_id: null,
  peers: [],
}
const [harin, seoyeon] = [
  { user_tag: 'harin.park', display_name: '박하린' },
  { user_tag: 'seoyeon.kim', display_name: '김서연' },
]

// The call_id stays 'room', so a peer_tag of 'room' marks a call that reached nobody. The older
// call has empty peers: its one person comes from peer_tag, and the label drops the "외 1명" of the
// saved name.
test.each([
  ['a call can be made again', { peers: [harin] }, ['박하린 에게 다시 통화']],
  ['everybody is called again', { peers: [harin, seoyeon] }, ['박하린 외 1명 에게 다시 통화']],
  ['of an older call one is known', { peer_display_name: '박하린 외 1명' }, ['박하린 에게 다시 통화']],
  ['one that reached nobody has nobody to call', { peer_tag: 'room' }, []],
  ['a recording without a transcript is offered too', { peer_tag: 'room', audio_url: '/uploads/1' }, ['녹음 전사 보기']],
])('%s', (_name, fields, offered) => {
  render(<CallHistoryRow record={{ ...call, ...fields }} redialing={false} onRedial={() => undefined} onTranscript={() => undefined} />)
  // Comparing the whole list also catches a button too many. The query variant gives an empty list
  // where getAllByRole would throw.
  expect(screen.queryAllByRole('button').map((button) => button.getAttribute('aria-label'))).toEqual(offered)
})
