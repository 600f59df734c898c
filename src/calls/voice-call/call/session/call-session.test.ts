import { beforeEach, expect, test, vi } from 'vitest'
import { callBegun } from '~/foundation/people/start-call'
import { memoryDatabase } from '~/foundation/storage/testing/memory-database'
import { announceUserChange } from '~/foundation/store/user-change'
import { otherWindow } from '~/foundation/window/testing/other-window'
import type { Signal, TranscriptRequest } from '~/platform/bridge/namespaces/desktop/calls'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { standInMedia, standInMicrophone } from '../../../engine/testing/stand-in-media'
import { listCalls } from '../../history/database'
import { callLeft } from '../../history/save-call-history'
import { CallSession } from './call-session'
import { useCall } from './call-state'

/** Node records nothing. */
vi.mock('../../../engine/sound/call-recorder', () => ({
  CallRecorder: class {
    start = () => undefined
    addStream = () => undefined
    removeStream = () => undefined
    stop = async () => ({ blob: new Blob(['sound']), mime: 'audio/webm', durationSec: 5, bytes: 5 })
  },
}))

const storage = memoryDatabase()
/**
 * Has to return a promise, since the session chains a catch to it.
 */
const setActive = vi.fn(async () => undefined)
const close = vi.fn()
const publish = vi.fn(async () => ({}))
const uploadFile = vi.fn()
const createTranscript = vi.fn(async (_request: TranscriptRequest) => ({ id: 'transcript' }))
let session: CallSession
let connections: ReturnType<typeof standInMedia>

beforeEach(() => {
  // Forgets the recorded calls only, so each test that uploads sets the answer of uploadFile
  // itself.
  vi.clearAllMocks()
  // With these faked, vi.waitFor and vi.waitUntil move the timers on at each check, so the
  // farewell pause at the end of a call passes without real waiting.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'] })
  vi.spyOn(console, 'warn').mockReturnValue()
  // The true replaces the whole state instead of merging, so nothing is left over from the test
  // before.
  useCall.setState(useCall.getInitialState(), true)
  connections = standInMedia()
  const { stream } = standInMicrophone()
  const mediaDevices = Object.assign(new EventTarget(), { getUserMedia: async () => stream })
  vi.stubGlobal('navigator', { mediaDevices })
  vi.stubGlobal('window', Object.assign(new EventTarget(), { close }))
  standInApi({
    uploadFile,
    plugin: { storage, publish },
    // Both values are needed: without either, start() stops at a start error and enters no room.
    getSettings: async () => ({ user_tag: 'kim', device_id: 'k' }),
    voiceCall: {
      setActive,
      sendSignal: async () => ({ ok: true }),
      getIceServers: async () => ({ ice_servers: [] }),
      getMedia: async () => ({ sfu: false }),
      notifyHistoryChanged: async () => undefined,
      createTranscript,
    },
  })
  // Vitest runs the returned function after each test. The session closes first, so that its
  // interval is cleared while the timers are still the faked ones.
  return () => {
    session.close()
    vi.useRealTimers()
  }
})

async function enter(is_host: boolean, channel_slug?: string) {
  const invitees = is_host ? [{ user_tag: 'lee' }] : []
  session = new CallSession({ room_id: 'r', is_host, invitees, channel_slug, host_name: '이도윤' })
  await session.start()
}

async function hear(signal: Signal) {
  emit(api.voiceCall?.onSignal, { room_id: 'r', ...signal })
  // Moves no time, but lets the promises that the signal set off settle before the test looks.
  await vi.advanceTimersByTimeAsync(0)
}
/**
 * The device id is the first letter of the tag, so 'kim' gets 'k' and is recognised as this
 * device. A roster without tags therefore means that nobody else is there.
 */
const roster = (...tags: string[]) =>
  hear({ type: 'call:roster', participants: [...tags, 'kim'].map((tag) => ({ user_tag: tag, device_id: tag[0] })) })

test('a call that was declined keeps no other from ringing, until somebody else is invited', async () => {
  await enter(true)
  await roster()
  // The invitation to lee still rings, which keeps an otherwise empty room from counting as alone.
  expect([useCall.getState().isAlone, setActive.mock.lastCall]).toEqual([false, [true]])
  await hear({ type: 'call:room-decline', from_user_tag: 'lee', from_device_id: 'l' })
  expect([useCall.getState().isAlone, setActive.mock.lastCall]).toEqual([true, [false]])
  session.invite([{ user_tag: 'park' }])
  expect([useCall.getState().isAlone, setActive.mock.lastCall]).toEqual([false, [true]])
  await vi.advanceTimersByTimeAsync(60_000)
  // An empty roster ends a call only once a peer has been connected, and here none was.
  expect(useCall.getState().status, 'the host stays').toBe('connecting')
})

test('whoever did not answer is named in the history, to be called again', async () => {
  await enter(true)
  await roster()
  // Not awaited, because end() pauses on a faked timer that only the waiting below moves on.
  void session.end('normal')
  // Nobody was heard, so the invitees become the peers; the missing display name is stored as
  // empty and the tag is shown.
  const peers = [{ user_tag: 'lee', display_name: '' }]
  await vi.waitFor(async () => expect(await listCalls()).toMatchObject([{ peer_display_name: 'lee', peers }]))
})

test('a group call is kept with everybody who was heard, each once, whoever left first', async () => {
  await enter(true, 'team')
  await roster('lee', 'park')
  for (const connection of connections) connection.speak()
  // This one is on the roster but never speaks, so the history leaves them out.
  await roster('lee', 'park', 'silent')
  await roster('park')
  // An empty roster after a connection ends the call, before the last tile is taken away. That is
  // why peer_tag is park, while the peers still include lee, who left earlier.
  await roster()
  await vi.waitFor(() => expect(publish.mock.calls).toMatchObject([['voice-call', 'team', { title: '발신 그룹 음성통화 · 0초' }]]))
  const peers = ['lee', 'park'].map((user_tag) => ({ user_tag, display_name: user_tag }))
  expect(await listCalls()).toMatchObject([{ peer_display_name: 'lee 외 1명', peer_tag: 'park', peers }])
})

test('the hours for which a laptop was closed are no part of the call', async () => {
  await enter(true)
  await roster('lee')
  connections[0]?.speak()
  await vi.advanceTimersByTimeAsync(65_000)
  // Moves the clock without firing the interval, as sleep does. The gap of 32,400,000 ms exceeds
  // the 70,000 ms allowed for a resting page, so it is subtracted in full and 65 seconds remain.
  vi.setSystemTime(Date.now() + 9 * 3_600_000)
  await roster()
  await vi.waitFor(async () => expect(await listCalls()).toMatchObject([{ duration_sec: 65 }]))
})

test('a guest whose caller has gone stays, and is free for other calls until somebody comes back', async () => {
  await enter(false)
  await roster('lee')
  await roster()
  await vi.advanceTimersByTimeAsync(60_000)
  // No connection ever stood, so the empty roster only marks the guest as alone and reports the
  // call as inactive.
  expect([useCall.getState().status, setActive.mock.lastCall]).toEqual(['connecting', [false]])
  await roster('lee')
  expect(setActive.mock.lastCall).toEqual([true])
})

test('each recording is named after everybody who was there while it ran, also who has left since', async () => {
  uploadFile.mockResolvedValue({ url: '/uploads/1', name: 'call.webm', mime: 'audio/webm', size: 5 })
  const come = async (...tags: string[]) => {
    await roster(...tags)
    // Taking the connections out of the list makes each of them speak just once.
    for (const connection of connections.splice(0)) connection.speak()
  }
  await enter(true)
  await come('min', 'lee', 'park')
  await come('lee', 'park')
  // Begins with lee and park, as min has left. Then yoon is heard and leaves again, which gives
  // the first list of names.
  session.toggleRecording()
  await come('park')
  await come('park', 'yoon')
  await come('park')
  session.toggleRecording()
  // Starts anew from those present, who are only park; lee is heard again later and so comes
  // second.
  session.toggleRecording()
  await come('park', 'lee')
  await come('lee')
  // Ends the call, which also stops and saves the second recording.
  await roster()
  await vi.waitUntil(() => close.mock.calls.length > 0)
  expect(createTranscript.mock.calls.map(([{ peer_names }]) => peer_names)).toEqual([
    ['lee', 'park', 'yoon'],
    ['park', 'lee'],
  ])
})

test('a recording that is saved only at a later try stands in the history, and the channel gets one notice', async () => {
  // The save at hang-up and the first retry fail; the second retry succeeds.
  uploadFile.mockRejectedValueOnce(new Error('offline')).mockRejectedValueOnce(new Error('offline'))
  uploadFile.mockResolvedValue({ url: '/uploads/1', name: 'call.webm', mime: 'audio/webm', size: 5 })
  await enter(true, 'team')
  session.toggleRecording()
  void session.end('normal')
  const lost = () => useCall.getState().lostRecordings
  const tryAgain = () => {
    // Has to come before the list is emptied, as the entry could not be found afterwards.
    lost()[0]?.saveAgain()
    useCall.setState({ lostRecordings: [] })
  }
  await vi.waitUntil(() => lost().length > 0)
  tryAgain()
  await vi.waitUntil(() => lost().length > 0)
  // The call is already in the history without its sound, while the notice and the closing of the
  // window wait for the recording.
  expect(await listCalls()).toMatchObject([{ audio_url: null }])
  expect([publish.mock.calls, close.mock.calls]).toEqual([[], []])
  tryAgain()
  await vi.waitUntil(() => close.mock.calls.length > 0)
  expect(await listCalls()).toMatchObject([{ audio_url: '/uploads/1' }])
  expect(publish.mock.calls).toMatchObject([['voice-call', 'team', { attachments: [{ url: '/uploads/1' }] }]])
})

test('whoever closes the window gives a lost recording up, and the channel has its notice', async () => {
  uploadFile.mockRejectedValue(new Error('offline'))
  await enter(true, 'team')
  session.toggleRecording()
  void session.end('normal')
  await vi.waitUntil(() => useCall.getState().lostRecordings.length > 0)
  // Empties the list of losses, which lets the end() that is already waiting go on to the notice
  // and close the window.
  expect(session.keepsWindow()).toBe(true)
  await vi.waitUntil(() => close.mock.calls.length > 0)
  expect([publish.mock.calls.length, session.keepsWindow()]).toEqual([1, false])
})

test('the main window keeps a call whose own is closed, unless it never began or its user has signed out', async () => {
  const main = otherWindow(callLeft)
  await enter(true)
  // A start error means that the call never began, so closing sends nothing to the main window.
  useCall.setState({ startError: '통화 시작 실패' })
  session.close()
  useCall.setState({ startError: null })
  await enter(true)
  // The session took its user guard when it was made, so after this change it no longer sends its
  // call. The next enter makes a session with a new guard.
  announceUserChange()
  session.close()
  await enter(true)
  await roster('lee')
  session.close()
  // Exactly one message is expected, which also shows that the first two closings sent none.
  await vi.waitFor(() => expect(main.heard).toMatchObject([{ call_id: 'r', peer_tag: 'lee', end_reason: 'normal' }]))
})

test('of two calls on this device the later one stays, also when the earlier one was still loading', async () => {
  const other = otherWindow(callBegun)
  await enter(true)
  // Matches what the session sends about itself: its room and the time origin of this page.
  const own = { room_id: 'r', askedAt: performance.timeOrigin }
  // Carries a later time but the same room, so it is ignored.
  other.send({ ...own, askedAt: own.askedAt + 1 })
  // An earlier call is answered by telling of this one again, so its window learns that it has to
  // give way. Hence two equal messages are heard.
  other.send({ room_id: 'earlier', askedAt: own.askedAt - 1 })
  await vi.waitUntil(() => other.heard.length > 1)
  expect([other.heard, useCall.getState().status]).toEqual([[own, own], 'connecting'])
  // Another room and a later time: this session ends itself.
  other.send({ room_id: 'later', askedAt: own.askedAt + 1 })
  await vi.waitUntil(() => useCall.getState().status === 'ended')
  expect([useCall.getState().endReason, setActive.mock.lastCall]).toEqual(['normal', [false]])
})
