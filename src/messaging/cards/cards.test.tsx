import { fireEvent, render, screen } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import type { AndroidMirrorPayload, CameraPayload, ForwardPayload, ScreenSharePayload } from '~/platform/bridge/card-records'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { AndroidMirrorMessageCard } from './AndroidMirrorMessageCard'
import { openCameraPlayer } from './camera-player'
import { ForwardedMessageCard } from './ForwardedMessageCard'
import { ScreenShareMessageCard } from './ScreenShareMessageCard'
import { formatVaultFileSize } from './VaultFileCard'

const onOpen = vi.fn()
const service = vi.fn()

beforeEach(() => {
  vi.clearAllMocks()
  standInApi({ plugin: { service } })
})

// `textContent` joins title, end element and detail without spaces, in that order. The last row is
// both ended and shared from here: the end reads as ended, yet the title stays that of the own
// screen.
test.each<[ScreenSharePayload, boolean, string, boolean]>([
  [{ status: 'live', source_label: '입구' }, false, '이도윤 님의 화면 공유LIVE보기입구 · 공유 중', true],
  [{ status: 'live' }, true, '내 화면 공유내가 공유 중공유 중', false],
  [{ status: 'ended', source_label: '입구' }, true, '내 화면 공유종료공유 종료됨', false],
])('a shared screen %j, my own: %s', (share, isOwnShareDevice, text, opens) => {
  render(<ScreenShareMessageCard share={{ sharer_name: '이도윤', ...share }} isOwnShareDevice={isOwnShareDevice} onOpen={onOpen} />)
  const card = screen.getByRole('button')
  expect(card.textContent).toBe(text)
  fireEvent.click(card)
  expect(onOpen).toHaveBeenCalledTimes(opens ? 1 : 0)
})

// The second row has no device label, so its detail starts with the kind of session.
test.each<[AndroidMirrorPayload, string, boolean]>([
  [{ status: 'live', device_label: '태블릿', control_allowed: true }, '태블릿 · 제어 세션 · 제어 허용', true],
  [{ status: 'closed', screen_call_id: 's' }, '화면 송출 · 보기 전용', false],
])('a test on a phone %j', (mirror, detail, opens) => {
  render(<AndroidMirrorMessageCard mirror={mirror} onOpen={onOpen} />)
  expect(screen.getByText(detail)).toBeTruthy()
  fireEvent.click(screen.getByRole('button'))
  expect(onOpen).toHaveBeenCalledTimes(opens ? 1 : 0)
})

// A body of one space counts as empty, and a count of 0 shows no replies.
test.each<[ForwardPayload, string]>([
  [{ source: 'channel', source_label: '설치', original_body: '비 예보' }, '알 수 없음 · #설치에서 전달됨비 예보'],
  [{ source: 'channel', original_body: ' ', reply_count: 0 }, '알 수 없음 · 채널에서 전달됨(첨부만 전달됨)'],
  [
    { source: 'dm', original_sender_name: '김', original_title: '제목', reply_count: 2, last_reply_by_name: '박' },
    '김 · 개인 메시지에서 전달됨제목(첨부만 전달됨)2개 답글 · 마지막 박',
  ],
])('a forwarded message %j', (forward, text) => {
  // The comment of two spaces must add nothing to the text.
  expect(render(<ForwardedMessageCard forward={forward} comment="  " />).container.textContent).toBe(text)
})

const stream = { ws_url: 'ws://p', src: 's', session_id: '1', codec: 'h265', mode: 'ws' }

// "mse" opens the window at once, with a random session id. Without a protocol, a stream is
// started first and its answer handed to the window; "hevc" becomes "h265", and a label equal to
// the name isn't repeated.
test.each<[CameraPayload, [string, object][]]>([
  [
    { protocol: 'mse' },
    [['open-window', { src: 'u', name: '선착장 · 입구', session_id: expect.stringMatching(/^card-/), mode: 'native' }]],
  ],
  [
    { codec_hint: 'hevc', label: '선착장' },
    [
      ['start', { rtsp_url: 'u', options: { transport: 'auto', codec_hint: 'h265' } }],
      ['open-window', { ...stream, rtsp_url: 'u', name: '선착장' }],
    ],
  ],
])('a camera with %j is played', async (camera, calls) => {
  // The same answer serves every call, though only that of "start" is read.
  service.mockResolvedValue(stream)
  await openCameraPlayer({ name: '선착장', label: '입구', url: 'u', ...camera })
  expect(service.mock.calls).toEqual(calls.map((call) => ['rtsp-player', ...call]))
})

// 1,048,575 / 1024 is just under 1024 and rounds up to it, but the unit stays KB; one byte more
// changes to MB.
test.each([
  [1_048_575, '1024 KB'],
  [1_048_576, '1.0 MB'],
  [0, '0 B'],
  [undefined, ''],
])('a library file of %s bytes has the size "%s"', (bytes, size) => {
  expect(formatVaultFileSize(bytes)).toBe(size)
})
