import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { standInMedia } from '~/calls/engine/testing/stand-in-media'
import type { ReceivedSignal, Signal } from '~/platform/bridge/namespaces/desktop/calls'
import { type ApiMembers, emit, listenerCount, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { type WatchRequest, type WatchState, watchScreen } from './watching'

const watcher = { report: vi.fn(), onEnded: vi.fn(), onUnavailable: vi.fn() }
let state: Partial<WatchState>
let sent: string[]
let stop: () => void

beforeEach(() => {
  vi.useFakeTimers()
  state = {}
  sent = []
  standInMedia()
  for (const listener of Object.values(watcher)) listener.mockReset()
  // Has to follow the loop, whose reset would remove it. Merging as the view does leaves in
  // `state` just the fields that were reported.
  watcher.report.mockImplementation((change) => Object.assign(state, change))
})
afterEach(() => {
  // Also runs after a watch that ended by itself, so stopping again must do no harm. After it
  // neither a listener nor a timer may remain.
  stop()
  expect(listenerCount(api.screenShare.onSignal)).toBe(0)
  expect(vi.getTimerCount()).toBe(0)
  vi.useRealTimers()
})

function watch(request: Partial<WatchRequest>, host: ApiMembers['screenShare'] = {}) {
  standInApi({
    voiceCall: { getIceServers: async () => ({ ice_servers: [] }) },
    screenShare: {
      setActive: async () => undefined,
      // `push` returns the new length, at least 1, so `ok` is true for each recorded signal.
      sendSignal: async ({ type, to_device_id }: Signal) => ({ ok: Boolean(sent.push(`${type} ${to_device_id}`)) }),
      ...host,
    },
  })
  // `request` comes last and can replace the call and the mode; in the same way `host` replaces
  // single members above.
  stop = watchScreen({ callId: 'c', mode: 'push', ...request }, watcher)
  return vi.advanceTimersByTimeAsync(0)
}

/**
 * An invitation to call "c" with an offer, unless `signal` says otherwise. No sender is filled in.
 */
const hear = (signal: Partial<ReceivedSignal>) => {
  emit(api.screenShare.onSignal, { type: 'screen:invite', call_id: 'c', sdp_offer: { type: 'offer', sdp: 'offer' }, ...signal })
  return vi.advanceTimersByTimeAsync(0)
}

const joining = { mode: 'join', sharerDeviceId: 'sharer' } as const
const join = 'screen:join sharer'

test('an invitation from another device than the sharer’s is no answer to a join', async () => {
  await watch(joining)
  await hear({ from_device_id: 'stranger' })
  await hear({ type: 'screen:end', from_device_id: 'stranger' })
  await vi.advanceTimersByTimeAsync(2500)
  // The second join shows that the stranger's invitation did not stop the asking and the
  // stranger's end did not close the view.
  expect(sent).toEqual([join, join])

  await hear({ from_device_id: 'sharer', from_display_name: '박하린' })
  // A repeated invitation gets no second answer, and 40 seconds later no further join has gone out
  // either.
  await hear({ from_device_id: 'sharer' })
  await vi.advanceTimersByTimeAsync(40_000)
  expect(sent).toEqual([join, join, 'screen:answer sharer'])
  expect(state).toEqual({ name: '박하린' })

  await hear({ type: 'screen:end', from_device_id: 'sharer' })
  expect(state.status).toBe('ended')
  expect(watcher.onEnded).toHaveBeenCalledOnce()
  // The answered invitation makes this the end of a share, not a failure to find one.
  expect(watcher.onUnavailable).not.toHaveBeenCalled()
})

test('a sharer who never answers is asked for half a minute, and comes too late after that', async () => {
  await watch(joining)
  await vi.advanceTimersByTimeAsync(60_000)
  // A whole minute has passed, so asking has stopped by itself. The count is still 12 after the
  // late invitation, which means it was not answered.
  expect(sent).toHaveLength(12)
  expect(state).toEqual({ status: 'ended', errorText: '공유자가 응답하지 않습니다. 공유가 종료되었을 수 있습니다.', canRetry: false })
  await hear({ from_device_id: 'sharer' })
  expect(sent).toHaveLength(12)
  expect(watcher.onUnavailable).toHaveBeenCalledOnce()
})

const invitationGone = '공유 초대를 찾을 수 없습니다 (만료되었거나 이미 종료됨).'
/**
 * Rejects with "IPC". The lookup of a presentation passes that text on, while a failed invitation
 * is described like an expired one.
 */
const failing = async () => {
  throw new Error('IPC')
}
const live = { whep_url: '/whep', status: 'live' }

// Each row gives a title, the request, the host's members, the expected text and whether another
// try is offered. The last is false when left out, as for a presentation that has ended.
test.each<[string, Partial<WatchRequest>, ApiMembers['screenShare'], string, canRetry?: boolean]>([
  ['an invitation that expired', {}, { takePendingInvite: async () => null }, invitationGone],
  ['a host that fails', {}, { takePendingInvite: failing }, invitationGone],
  ['a join without a sharer', { mode: 'join' }, {}, '공유자 정보를 찾을 수 없습니다.'],
  ['no presentation', { mode: 'broadcast' }, {}, '방송 정보를 찾을 수 없습니다.'],
  ['a lookup that fails', { mode: 'broadcast', broadcastId: 'b' }, { getBroadcast: failing }, 'IPC', true],
  [
    'a presentation of others',
    { mode: 'broadcast', broadcastId: 'b' },
    { getBroadcast: async () => ({ ok: false, error: 'HTTP 403' }) },
    '이 발표를 볼 권한이 없습니다.',
  ],
  [
    'one that is gone',
    { mode: 'broadcast', broadcastId: 'b' },
    { getBroadcast: async () => ({ ok: false, error: 'Broadcast ENDED' }) },
    '발표가 종료되었습니다.',
  ],
  [
    'one that has ended',
    { mode: 'broadcast', broadcastId: 'b' },
    { getBroadcast: async () => ({ ok: true, data: { ...live, status: 'ended' } }) },
    '발표가 종료되었습니다.',
  ],
  [
    'a media server that refuses',
    { mode: 'broadcast', broadcastId: 'b' },
    {
      getBroadcast: async () => ({ ok: true, data: live }),
      // The server's own words reach the view unchanged.
      sdpExchange: async () => ({ ok: false, error: '미디어 서버가 꺼져 있습니다.' }),
    },
    '미디어 서버가 꺼져 있습니다.',
    true,
  ],
  [
    'a network that is lost while watching',
    { mode: 'broadcast', broadcastId: 'b' },
    {
      getBroadcast: vi
        .fn()
        .mockResolvedValueOnce({ ok: true, data: live })
        .mockRejectedValue(new Error("Error invoking remote method 'x': TypeError: fetch failed")),
      // This failure brings no text, and later lookups reject with a technical one. The view must
      // show a readable sentence instead and offer another try.
      sdpExchange: async () => ({ ok: false }),
    },
    '연결하지 못했습니다. 네트워크를 확인하거나 잠시 후 다시 시도해 주세요.',
    true,
  ],
])('%s is said, and ends the view without a share', async (_what, request, host, errorText, canRetry = false) => {
  await watch(request, host)
  // Compares the whole state: no stream or name may have been reported on the way.
  expect(state).toEqual({ status: 'ended', errorText, canRetry })
  expect(watcher.onUnavailable).toHaveBeenCalledOnce()
  expect(watcher.onEnded).not.toHaveBeenCalled()
})
