import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { standInCapture, standInMedia } from '~/calls/engine/testing/stand-in-media'
import { sampleMessage } from '~/foundation/store/testing/sample-message'
import { type ApiMembers, emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { screenResolution } from '../quality'
import { sharingStatus } from '../sender/bar-status'
import { endLeftCards } from './left-cards'
import { initialShareState, ScreenShare, type ShareChoice, type ShareState } from './screen-share'

let state: ShareState
let connections: ReturnType<typeof standInMedia>
const host = vi.fn()
/**
 * Records the member's name with its argument and resolves to nothing, so the order of calls can
 * be compared across members.
 */
const tell = (member: string) => async (argument?: unknown) => void host(member, argument)

beforeEach(() => {
  state = initialShareState
  connections = standInMedia()
  host.mockReset()
})
let share: ScreenShare
// Harmless after a test that ended the share itself, since the endings are taken off the list when
// they run.
afterEach(() => share.end())

const conversation = { channel_slug: 'flagship', peer_tag: '', peer_name: '' }
const choice: ShareChoice = {
  mode: 'broadcast',
  source: { id: 'screen:1', name: '화면 1', type: 'screen', thumbnail: '' },
  resolution: screenResolution('1080p'),
  fps: 24,
  castDisplay: undefined,
  broadcastDisplays: [],
}

/** A host on which everything works, but for what the test says. */
async function start(chosen: Partial<ShareChoice>, trouble: ApiMembers = {}, target = conversation) {
  const { stream, track } = standInCapture()
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia: async () => stream } })
  vi.stubGlobal('window', new EventTarget())
  vi.stubGlobal('document', new EventTarget())
  standInApi({
    getSettings: async () => ({ display_name: '한지우' }),
    sendMessage: async () => ({ notification_id: 'm1' }),
    capture: { permission: async () => ({ status: 'granted' }) },
    ...trouble,
    screenShare: {
      // The group is merged member by member after the general overrides. Spread the other way
      // round, a test that replaces one screen-share call would lose all the others.
      selfInfo: async () => ({ device_id: 'd', user_tag: 'jiwoo.han' }),
      setActive: tell('setActive'),
      endCard: tell('endCard'),
      endBroadcast: tell('endBroadcast'),
      createBroadcast: async () => ({ ok: true, data: { broadcast_id: 'b', whip_url: '/whip' } }),
      getBroadcastViewers: async () => ({ ok: true, data: { viewers: 3 } }),
      sdpExchange: async () => ({ ok: true, sdp: 'answer' }),
      ...trouble.screenShare,
    },
  })
  // Assigned before the start is awaited, so a stub called during the start can already end this
  // share.
  share = new ScreenShare(target, (next) => {
    state = next
  })
  // Does not reject when the share cannot start: the failure arrives in `state.error`.
  await share.start({ ...choice, ...chosen })
  return track
}

const refused = async () => {
  throw new Error('권한 없음')
}
const nobody = { ...conversation, channel_slug: '' }

// Each row gives what fails, the changed choice, the host's trouble, the conversation, the error
// shown, and the host calls expected after the first. That first call is `setActive` with true,
// made as soon as the screen is captured, which is why it is sliced off below.
test.each<[string, Partial<ShareChoice>, ApiMembers, typeof conversation, string, string[]]>([
  [
    'a presentation’s card',
    {},
    { sendMessage: refused },
    conversation,
    '카드 게시에 실패했습니다: 권한 없음',
    ['endBroadcast', 'setActive'],
  ],
  ['a card', { mode: 'conversation' }, { sendMessage: refused }, conversation, '카드 게시에 실패했습니다: 권한 없음', ['setActive']],
  [
    'a presentation',
    {},
    { screenShare: { createBroadcast: async () => ({ ok: false }) } },
    conversation,
    '발표 세션 생성에 실패했습니다: 서버 응답 없음',
    ['setActive'],
  ],
  ['a presentation to nobody', {}, {}, nobody, '송출할 회의실을 1개 이상 선택하세요.', ['setActive']],
  ['a cast to nowhere', { mode: 'display' }, {}, nobody, '캐스트할 회의실 화면을 선택하세요.', ['setActive']],
  [
    'a share from an unknown device',
    { mode: 'conversation' },
    { screenShare: { selfInfo: refused } },
    conversation,
    '기기 정보를 확인할 수 없습니다.',
    ['setActive'],
  ],
])('when %s fails, nothing of it stays on air', async (_what, chosen, trouble, target, error, ended) => {
  const track = await start(chosen, trouble, target)
  // The whole state is compared, so a leftover capture, level or viewer count would fail the test
  // too.
  expect(state).toEqual({ ...initialShareState, error })
  expect(track.readyState).toBe('ended')
  expect(host.mock.calls.slice(1).map(([member]) => member)).toEqual(ended)
  expect(host).toHaveBeenLastCalledWith('setActive', false)
})

test('the end of the window ends the card, the broadcast and the capture', async () => {
  const track = await start({})
  expect(state).toMatchObject({ isSharing: true, error: null })
  share.end()
  // The stop button and the closing window may both end a share. The second call finds no endings
  // left, so each host call below appears once.
  share.end()
  // Reverse order of the start: the card came after the broadcast, and the broadcast after the
  // mark. Nothing is awaited, because every ending has to begin at once while the window goes
  // away.
  expect(host.mock.calls.slice(1)).toEqual([
    ['endCard', 'm1'],
    ['endBroadcast', 'b'],
    ['setActive', false],
  ])
  expect(track.readyState).toBe('ended')
})

test('a card that is posted when its share is over is ended by the main window, and no other', async () => {
  let card: unknown
  const sendMessage = async ({ screen_share }: { screen_share?: unknown }) => {
    card = screen_share
    // A queued message has no id yet, so the share cannot end its card and leaves it on record for
    // the main window.
    return { queued: true }
  }
  await start({ mode: 'conversation' }, { sendMessage })
  onTestFinished(endLeftCards())
  const arrive = (id: string, screen_share: unknown) => emit(api.onMessage, sampleMessage({ id, payload: { screen_share } }))
  const ended = () => host.mock.calls.filter(([member]) => member === 'endCard').map(([, id]) => id)
  share.end()
  // This id is not among the shares left over, so its card stays as it is.
  arrive('another', { call_id: 'another' })
  arrive('late', card)
  expect(ended()).toEqual(['late'])

  // One that comes while the screen is shared ends with the share.
  await start({ mode: 'conversation' }, { sendMessage })
  onTestFinished(endLeftCards())
  arrive('queued', card)
  // While the share runs it is not on that record, so the main window leaves its card alone.
  expect(ended()).toEqual(['late'])
  share.end()
  expect(ended()).toEqual(['late', 'queued'])
})

test('a card that could not be ended is ended after the next reconnection', async () => {
  let card: unknown
  const sendMessage = async ({ screen_share }: { screen_share?: unknown }) => {
    card = screen_share
    return { queued: true }
  }
  // Only the first call fails; later ones go through.
  const endCard = vi.fn(async (id: string) => void id).mockRejectedValueOnce(new Error('no answer'))
  vi.spyOn(console, 'warn').mockReturnValue()
  await start({ mode: 'conversation' }, { sendMessage, screenShare: { endCard } })
  onTestFinished(endLeftCards())
  share.end()
  emit(api.onMessage, sampleMessage({ id: 'late', payload: { screen_share: card } }))
  // The warning comes after the card is put back on record, so from here a reconnection can find
  // it.
  await vi.waitFor(() => expect(console.warn).toHaveBeenCalled())
  // The first reconnection takes the card off the record, so the second has nothing to end: two
  // calls in all, counting the failed one.
  for (let times = 0; times < 2; times++) emit(api.onWsReconnected, {})
  expect(endCard.mock.calls).toEqual([['late'], ['late']])
})

test('a window that goes away during the start leaves no broadcast behind', async () => {
  const starting = start(
    {},
    {
      screenShare: {
        createBroadcast: async () => {
          // Ends the share while the broadcast is being created. Its ending is registered only
          // afterwards, and `onEnd` must then run it at once and stop the start before a
          // connection is made.
          share.end()
          return { ok: true, data: { broadcast_id: 'late', whip_url: '/whip' } }
        },
      },
    },
  )
  await starting
  expect(host).toHaveBeenCalledWith('endBroadcast', 'late')
  expect(connections).toHaveLength(0)
  expect(state.isSharing).toBe(false)
})

test('a presentation follows the hints of its viewers within the ladder, and says when it is off the air', async () => {
  await start({})
  const status = () => sharingStatus('broadcast', state, '#flagship')
  const sfu = connections[0]
  expect(status()).toBe('연결 중…')
  sfu?.become('connected')
  const hint = (level: unknown) => {
    emit(api.screenShare.onSignal, { type: 'screen:quality-hint', call_id: 'b', level })
    return state.level?.index
  }
  // 9 is held to the top level, 2.7 is rounded down, -1 is raised to 0, and a word counts as full
  // quality. The last hint, 4, sets the level in the status below.
  expect([9, 2.7, -1, 'much', 4].map(hint)).toEqual([5, 2, 0, 0, 4])
  expect(status()).toBe('3명 시청 중 · 812p·10fps(자동조정)')
  // A failure on the air sets `publishError`, not `error`, which is kept for a start that came to
  // nothing.
  sfu?.become('failed')
  expect(status()).toMatch(/^발표 송출 오류: WHIP 연결 실패/)
})

test('a paused share stays dark when it is captured anew', async () => {
  await start({})
  connections[0]?.become('connected')
  share.togglePaused()
  const next = standInCapture()
  // The second capture has its own track, so the checks can tell it from the first.
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia: async () => next.stream } })
  await share.recapture()
  // The track is swapped on the existing connection, so viewers need no new link.
  expect(connections[0]?.sent[0]?.track).toBe(next.track)
  expect(next.track.enabled).toBe(false)
  share.togglePaused()
  expect(next.track.enabled).toBe(true)
})
