import { beforeEach, expect, test, vi } from 'vitest'
import { memoryDatabase } from '~/foundation/storage/testing/memory-database'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { callNoticeText } from './call-notice'
import { listCalls } from './database'
import { callEndReasonText, callEndReasonTone } from './end-reason'
import { type CallHistoryInput, saveCallHistory } from './save-call-history'

const sql = memoryDatabase()
const publish = vi.fn()
const putTranscript = vi.fn()
const notifyHistoryChanged = vi.fn()

// The reset clears both the counted calls and the results set for them, so the results have to be
// given again after it.
beforeEach(() => {
  vi.resetAllMocks()
  publish.mockResolvedValue({ notification_id: 'message-1' })
  notifyHistoryChanged.mockResolvedValue(undefined)
  putTranscript.mockResolvedValue(undefined)
  standInApi({ plugin: { storage: sql, publish }, voiceCall: { putTranscript, notifyHistoryChanged } })
})

/**
 * Built from local parts, where month 2 is March, so it is 14:07 in the time zone of the machine
 * that runs the tests and the notices read "오후 02:07".
 */
const afternoon = new Date(2026, 2, 5, 14, 7)

const call: CallHistoryInput = {
  call_id: 'room',
  peer_tag: 'harin.park',
  peer_display_name: '박하린',
  peers: [{ user_tag: 'harin.park', display_name: '박하린' }],
  direction: 'outgoing',
  end_reason: 'normal',
  duration_sec: 42,
  initiated_at: afternoon.toISOString(),
  ended_at: afternoon.toISOString(),
  stats: {},
  channel_slug: 'seongsu',
  is_group: false,
}
const attachment = { url: '/uploads/call.webm', name: 'call.webm', mime: 'audio/webm', size: 9 }

test('a recorded call is kept once, told of in its channel, and its transcript knows the message', async () => {
  await saveCallHistory(call)
  // The same call_id again, now with a recording: the row goes from 42 s to 60 and gains the
  // audio's url and the transcript id.
  await saveCallHistory({ ...call, duration_sec: 60, recording: { attachment, transcript_id: 'transcript' } })

  // A single element proves that the second save replaced the row, and the peers come back as a
  // list although their column holds text.
  expect(await listCalls()).toEqual([
    expect.objectContaining({
      call_id: 'room',
      duration_sec: 60,
      audio_url: attachment.url,
      transcript_id: 'transcript',
      peers: call.peers,
    }),
  ])
  // Looks at the last notice alone, that of the save with the recording, which adds the attachment
  // and the end of the body.
  expect(publish).toHaveBeenLastCalledWith('voice-call', 'seongsu', {
    title: '발신 음성통화 · 1분 0초',
    body: '오후 02:07 통화 종료 · 녹음 첨부 — 녹화함에서 확인',
    priority: 'low',
    attachments: [attachment],
  })
  expect(putTranscript.mock.calls).toEqual([['transcript', { message_ref: { channel_slug: 'seongsu', message_id: 'message-1' } }]])
  expect(notifyHistoryChanged).toHaveBeenCalledTimes(2)
})

test('without a database, with a host that fails and a channel that refuses, a call still ends', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  const refuse = vi.fn().mockRejectedValue(new Error('refused'))
  // There is no putTranscript here, since this call carries no recording.
  standInApi({
    plugin: { storage: { sqlExec: refuse, sqlQuery: refuse, sqlRun: refuse }, publish: refuse },
    voiceCall: { notifyHistoryChanged: refuse },
  })
  await expect(saveCallHistory({ ...call, call_id: 'another' })).resolves.toBeUndefined()
  // A failed write does not keep the notice from being tried, and each failure leaves one warning,
  // in this order. The list is complete, so a refusal by notifyHistoryChanged adds none.
  expect(vi.mocked(console.warn).mock.calls).toEqual([
    ['[voice-call] local history skipped', 'refused'],
    ['[voice-call] channel publish failed', 'refused'],
  ])
})

// Each row changes a few fields of the outgoing 42 s call above, and `satisfies` holds these
// fields to the input's type.
test.each([
  [{ direction: 'incoming', duration_sec: 42 }, '수신 음성통화 · 42초', '오후 02:07 통화 종료'],
  [{ is_group: true, duration_sec: 185 }, '발신 그룹 음성통화 · 3분 5초', '오후 02:07 통화 종료'],
  [{ end_reason: 'timeout', direction: 'incoming' }, '부재중 음성통화', '오후 02:07 · 상대가 받지 않음'],
  [{ end_reason: 'offline' }, '응답 없음', '오후 02:07 · 상대가 받지 않음'],
  [{ end_reason: 'rejected', direction: 'incoming', is_group: true }, '거절한 그룹 음성통화', '오후 02:07'],
  [{ end_reason: 'rejected' }, '상대가 거절', '오후 02:07'],
  [{ end_reason: 'cancelled' }, '취소된 음성통화', '오후 02:07 · 발신 취소'],
  [{ end_reason: 'busy' }, '통화 중', '오후 02:07 · 상대가 다른 통화 중'],
  [{ end_reason: 'failed' }, '통화 실패', '오후 02:07 · 연결 실패'],
] satisfies [Partial<CallHistoryInput>, string, string][])('a channel reads of %j as "%s"', (facts, title, body) => {
  expect(callNoticeText({ ...call, ...facts })).toEqual({ title, body })
})

// The `as const` keeps each direction a literal; as a plain string it would not fit the functions'
// parameter. The 125 s read as 2 minutes and 5 seconds.
test.each([
  ['normal', 'outgoing', 125, '발신 · 2분 5초', 'emerald'],
  ['busy', 'incoming', 0, '수신 · 0초', 'emerald'],
  ['timeout', 'incoming', 0, '부재중 통화', 'amber'],
  ['cancelled', 'outgoing', 0, '취소됨', 'emerald'],
  ['failed', 'outgoing', 0, '연결 실패', 'rose'],
] as const)('a row with the end "%s" (%s, %i s) reads "%s"', (end_reason, direction, duration_sec, text, tone) => {
  const row = { end_reason, direction, duration_sec }
  expect([callEndReasonText(row), callEndReasonTone(row)]).toEqual([text, tone])
})
