import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Signal, VoiceMediaConfig } from '~/platform/bridge/namespaces/desktop/calls'
import { emit, listenerCount, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { standInMedia, standInMicrophone } from '../testing/stand-in-media'
import { CallRoom, type CallRoomOptions } from './call-room'

type Microphone = ReturnType<typeof standInMicrophone>

const self = { user_tag: 'kim', device_id: 'k', display_name: 'kim' }
/**
 * Builds a roster entry from a key: 'lee#l' gives user_tag 'lee' and device_id 'l'.
 */
const described = (key: string) => {
  const [user_tag = '', device_id = ''] = key.split('#')
  return { user_tag, device_id, display_name: user_tag, joined_at: 'now' }
}

let sent: Signal[]
let connections: ReturnType<typeof standInMedia>
let microphone: Microphone
let media: VoiceMediaConfig
/** The types of the signals that the host can't take, each once. */
let lost: string[]
/** What the media server answers, one exchange after the other; then it takes everything. */
let exchanges: { ok: boolean; sdp?: string; error?: string }[]
let openMicrophone: () => Promise<MediaStream>
let room: CallRoom

beforeEach(() => {
  vi.useFakeTimers()
  sent = []
  exchanges = []
  // By default the voices go from device to device; tests of the media server put overServer here
  // before the room starts.
  media = { sfu: false }
  lost = []
  connections = standInMedia()
  microphone = standInMicrophone()
  openMicrophone = async () => microphone.stream
  // Calls through the variable at the moment of asking, so a test can exchange openMicrophone
  // after this setup.
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia: () => openMicrophone() } })
  standInApi({
    voiceCall: {
      sendSignal: async (signal: Signal) => {
        // One entry in lost refuses one signal of its type. A refused signal doesn't reach sent,
        // so a test sees only what got through, while the length of lost tells how many tries were
        // made.
        const place = lost.indexOf(signal.type)
        if (place >= 0) lost.splice(place, 1)
        else sent.push(signal)
        return { ok: place < 0 }
      },
      getIceServers: async () => ({ ice_servers: [] }),
      getMedia: async () => media,
      voicePath: async () => 'path',
      // An empty list means success, so a test lists only the refusals that come first.
      sdpExchange: async () => exchanges.shift() ?? { ok: true, sdp: 'answer' },
    },
  })
})
afterEach(() => {
  // Runs also after tests that have left already, so leaving twice must do no harm.
  room.leave()
  expect([listenerCount(api.voiceCall?.onSignal), vi.getTimerCount()], 'nothing outlives the call').toEqual([0, 0])
  // Holds for every test, whichever way it ended: a test that exchanges the microphone or never
  // hands it over must see to it that this one ends.
  expect(microphone.track.readyState).toBe('ended')
  vi.useRealTimers()
})

const settle = (ms = 0) => vi.advanceTimersByTimeAsync(ms)
const sentOf = (type: string) => sent.filter((signal) => signal.type === type)

async function enter(options: Partial<CallRoomOptions> = {}) {
  room = new CallRoom({ room_id: 'r', self, is_host: false, invitees: [], ...options })
  // Not awaited, because some tests hold the microphone back and open it only after enter has
  // returned.
  void room.start()
  await settle()
  return room
}

async function hear(signal: Signal) {
  // The signal is spread last, so one with its own room_id overrides 'r'.
  emit(api.voiceCall?.onSignal, { room_id: 'r', ...signal })
  await settle()
}
/**
 * Adds this device itself at the end, so a test names only the others.
 */
const roster = (...keys: string[]) => hear({ type: 'call:roster', participants: [...keys, 'kim#k'].map(described) })
const from = (key: string) => ({ from_user_tag: described(key).user_tag, from_device_id: described(key).device_id })

test('of each two devices the one with the lower key calls; the other waits', async () => {
  await enter()
  await roster('lee#l', 'han#h', 'kim#other')
  // This device is 'kim#k'. 'lee#l' and 'kim#other' sort after it and are called; 'han#h' sorts
  // before it, so its offer is awaited and answered. A second device of the same user is treated
  // like anybody else's.
  expect(sentOf('call:invite').map(({ to_user_tag, to_device_id }) => `${to_user_tag}#${to_device_id}`)).toEqual(['lee#l', 'kim#other'])
  await hear({ type: 'call:invite', ...from('han#h'), sdp_offer: { type: 'offer', sdp: 'offer' } })
  expect(sentOf('call:answer')).toMatchObject([{ to_device_id: 'h', accepted: true }])
})

test('a device whose connection was lost joins again as soon as it is back', async () => {
  await enter()
  emit(api.onWsReconnected, {})
  // Looked at without settling: the join must go out in the same turn as the event.
  expect(sentOf('call:join')).toHaveLength(2)
})

test('a join, a ring or an offer that the host could not take is sent again, the offer with its candidates', async () => {
  // One join, two rings and two offers are refused before their repeats get through.
  lost = ['call:join', 'call:room-invite', 'call:room-invite', 'call:invite', 'call:invite']
  await enter({ is_host: true, invitees: [{ user_tag: 'lee' }, { user_tag: 'park' }] })
  await settle(1000)
  expect(sent.map(({ type, to_user_tag }) => to_user_tag ?? type)).toEqual(['call:join', 'lee', 'park'])
  await roster('lee#l')
  // Set after the first offer was refused. The repeat must read the description anew, or the
  // candidates found since would be missing from it.
  Object.assign(connections[0] ?? {}, { localDescription: { type: 'offer', sdp: 'offer with candidates' } })
  await settle(2000)
  expect(sentOf('call:invite')).toMatchObject([{ sdp_offer: { sdp: 'offer with candidates' } }])
})

test('a ring that is refused for good counts as unanswered, and none comes after a decline or hanging up', async () => {
  lost = Array.from({ length: 11 }, () => 'call:room-invite')
  await enter({ is_host: true, invitees: [{ user_tag: 'lee' }] })
  await settle(3000)
  // Eleven refusals were laid in and seven are left, so four tries were made before the ring
  // counted as 'timeout'.
  expect([lost.length, room.getPending()]).toEqual([7, [{ user_tag: 'lee', status: 'timeout' }]])
  room.invite([{ user_tag: 'choi' }])
  await hear({ type: 'call:room-decline', from_user_tag: 'choi' })
  await settle(10_000)
  // The ring for choi used one refusal, from seven to six. Ten more seconds use none, so the
  // decline stopped the repeats.
  expect(lost).toHaveLength(6)
  room.invite([{ user_tag: 'park' }])
  await settle()
  room.leave()
  await settle(10_000)
  // The ring for park used one more; leaving stopped its repeats, and nothing follows the leave.
  expect([lost.length, sent.at(-1)?.type]).toEqual([5, 'call:leave'])
})

test.each([
  ['no answer', 'fetch failed', 2],
  ['a server that knows no media server', 'HTTP 404', 1],
])('before the voices go from device to device, the host is asked again: %s', async (_, failure, asked) => {
  vi.spyOn(console, 'warn').mockReturnValue()
  // The first request fails, later ones offer the media server. Only a request that is repeated
  // can therefore lead to a connection.
  const getMedia = vi.fn(async () => overServer).mockRejectedValueOnce(new Error(failure))
  Object.assign(api.voiceCall ?? {}, { getMedia })
  await enter()
  await settle(1000)
  expect([getMedia.mock.calls.length, sentOf('call:join').length]).toEqual([asked, 1])
  // Asked twice, the room publishes over the media server: one connection. Asked once, it goes
  // from device to device, and with nobody else in the roster it makes none.
  expect(connections).toHaveLength(asked - 1)
})

test('candidates that overtake the answer are added after it, in their order', async () => {
  await enter()
  await roster('lee#l')
  for (const candidate of ['one', null, 'two']) {
    await hear({ type: 'call:ice', ...from('lee#l'), candidate: candidate && { candidate } })
  }
  await hear({ type: 'call:answer', ...from('lee#l'), sdp_answer: { type: 'answer', sdp: 'answer' } })
  // Candidates can't be added before a remote description, so they have to be kept until the
  // answer is in. The null between them is dropped and doesn't cut off 'two'.
  expect(connections[0]?.taken).toEqual(['answer', 'one', 'two'])
})

test('who leaves takes no microphone along: the others go on hearing it', async () => {
  await enter()
  await roster('lee#l', 'park#p')
  // lee is gone from this roster. Both connections send the same track, so closing the one to lee
  // must not stop it for park.
  await roster('park#p')
  expect([microphone.track.readyState, connections[1]?.sent[0]?.track]).toEqual(['live', microphone.track])
})

test('a muted microphone stays muted, also one that opens or is chosen later', async () => {
  // getUserMedia stays pending until the test calls open, which leaves time to mute first.
  let open = (_stream: MediaStream) => {}
  openMicrophone = () => new Promise((resolve) => (open = resolve))
  await enter()
  room.setMicMuted(true)
  open(microphone.stream)
  await settle()
  expect(microphone.track.enabled).toBe(false)
  const before = microphone
  // From here on the check after the test looks at the new microphone; the old one is checked
  // below, as the room has to stop it when it is replaced.
  microphone = standInMicrophone()
  await room.replaceMic(microphone.stream)
  expect([before.track.readyState, microphone.track.enabled]).toEqual(['ended', false])
})

test('a call that is left before the microphone opens never joins', async () => {
  let open = (_stream: MediaStream) => {}
  openMicrophone = () => new Promise((resolve) => (open = resolve))
  await enter({ is_host: true, invitees: [{ user_tag: 'lee' }] })
  room.leave()
  // The microphone arrives after the leave. The room must stop it at once, which the check after
  // the test confirms, and must send neither join nor ring.
  open(microphone.stream)
  await settle()
  expect(sent).toMatchObject([{ type: 'call:leave' }])
})

test('a refused microphone is told, and nobody is rung', async () => {
  const errors: string[] = []
  openMicrophone = async () => {
    // The room never receives this track and can't stop it, so the test does, for the check that
    // follows.
    microphone.track.stop()
    throw new Error('Permission denied')
  }
  room = new CallRoom({ room_id: 'r', self, is_host: true, invitees: [{ user_tag: 'lee' }] }).on('error', (text) => errors.push(text))
  await room.start()
  expect([errors, sent]).toEqual([['mic/ice: Permission denied'], []])
})

test('invitations show their answers for a while, unless they are sent again or the invited arrive', async () => {
  await enter({ is_host: true, invitees: ['lee', 'park', 'choi'].map((user_tag) => ({ user_tag })) })
  const states = () => room.getPending().map(({ user_tag, status }) => `${user_tag} ${status}`)
  expect(sent.slice(0, 2).map(({ type }) => type)).toEqual(['call:join', 'call:room-invite'])
  await hear({ type: 'call:room-decline', ...from('lee#l') })
  // Nobody invited stranger, so the decline must not add an entry.
  await hear({ type: 'call:room-decline', ...from('stranger#s') })
  await hear({ type: 'call:room-invite-timeout', invitee_tag: 'park' })
  expect(states()).toEqual(['lee declined', 'park timeout', 'choi calling'])
  // Ringing lee again must also cancel the removal that the decline had set going, or the new ring
  // would vanish with the old answer. kim is this user's own tag and gets no entry.
  room.invite([{ user_tag: 'lee' }, { user_tag: 'kim' }])
  await settle(4000)
  // Within four seconds park's answer has run out. lee is ringing again and choi hasn't answered,
  // so both stay.
  expect(states()).toEqual(['lee calling', 'choi calling'])
  await roster('choi#c')
  expect(states()).toEqual(['lee calling'])
})

test('as long as anybody records, the others are told so; whoever leaves records no more', async () => {
  const heard: (string | null)[] = []
  await enter()
  room.on('recording', ({ by }) => heard.push(by))
  await roster('lee#l', 'park#p', 'choi#c')
  await hear({ type: 'call:recording', ...from('lee#l'), active: true })
  await hear({ type: 'call:recording', ...from('park#p'), active: true })
  await hear({ type: 'call:recording', ...from('choi#c'), active: true })
  await hear({ type: 'call:recording', ...from('choi#c'), active: false })
  await roster('lee#l', 'choi#c')
  await hear({ type: 'call:recording', ...from('lee#l'), active: false })
  // The one who began last is named. When choi stops, park is named again; when park drops out of
  // the roster, lee is; after lee comes null.
  expect(heard).toEqual(['lee', 'park', 'choi', 'park', 'lee', null])
})

test('who was away when a recording began learns of it soon, for as long as it runs', async () => {
  await enter()
  room.announceRecording(true)
  emit(api.onWsReconnected, {})
  room.announceRecording(false)
  await settle(15_000)
  // The second true follows the reconnect. Fifteen seconds later there is still nothing after
  // false, so any repeating has ended.
  expect(sentOf('call:recording').map(({ active }) => active)).toEqual([true, true, false])
})

test.each([
  ['after a silence so long that the others gave this device up, it calls anew whom it had called', 'first', ['lee#l']],
  ['where the server renews `joined_at` with each join, no link is broken, not even after a cut', 'second', []],
])('%s', async (_, afterSecondJoin, calledAnew) => {
  // Only this device's own joined_at changes from one roster to the next.
  const joinedAt = (joined_at: string) =>
    hear({ type: 'call:roster', participants: [described('han#h'), described('lee#l'), { ...described('kim#k'), joined_at }] })
  const removed: string[] = []
  await enter()
  room.on('peer-removed', ({ key }) => removed.push(key))
  await joinedAt('first')
  await hear({ type: 'call:invite', ...from('han#h'), sdp_offer: { type: 'offer', sdp: 'offer' } })
  await joinedAt(afterSecondJoin)
  emit(api.onConnectionState, 'connecting')
  await joinedAt('third')
  // In the first case joined_at stayed the same until the cut, so its change means that the others
  // had dropped this device: lee is removed and called again, while han, with the lower key, has
  // to call. In the second it had already changed without a cut, so a change proves nothing and
  // the links stay.
  expect([removed, sentOf('call:invite').length]).toEqual([calledAnew, 1 + calledAnew.length])
})

test.each<[string, Signal]>([
  ['of another room', { type: 'call:roster', room_id: 'other', participants: [] }],
  ['for another device', { type: 'call:answer', ...from('lee#l'), to_device_id: 'other', sdp_answer: { type: 'answer', sdp: 'late' } }],
  ['without a sender', { type: 'call:ice', candidate: { candidate: 'one' } }],
  ['with a broken description', { type: 'call:answer', ...from('lee#l'), sdp_answer: { type: 'answer', sdp: 'broken' } }],
  ['with no description at all', { type: 'call:invite', ...from('choi#c'), sdp_offer: 'offer' }],
  ['from somebody unknown', { type: 'call:renegotiate', ...from('choi#c'), request: true }],
])('a signal %s changes nothing for the others', async (_, signal) => {
  vi.spyOn(console, 'warn').mockReturnValue()
  await enter()
  await roster('lee#l', 'park#p')
  const before = sent.length
  await hear(signal)
  await hear({ type: 'call:answer', ...from('park#p'), sdp_answer: { type: 'answer', sdp: 'answer' } })
  // lee's connection has taken nothing, park's has taken its answer, and nothing was sent in reply
  // to the bad signal.
  expect([connections.map(({ taken }) => taken), sent.length]).toEqual([[[], ['answer']], before])
})

test('one unreadable entry of a roster costs only itself', async () => {
  await enter()
  await hear({ type: 'call:roster', participants: [null, { user_tag: 'lee' }, described('lee#l'), described('kim#k')] })
  // null and the entry without a device_id are dropped; lee and kim remain.
  expect(room.getRoster()).toHaveLength(2)
})

const overServer = { sfu: true, whip_base: 'http://media/', pub_path: 'own', pub_token: 'p', sub_token: 's' }
/**
 * Stands for one exchange that the media server turns down.
 */
const refusal = { ok: false, error: 'no' }

test('a publication that fails at first is tried again with the same living microphone', async () => {
  media = overServer
  exchanges = [refusal]
  await enter()
  await settle(2000)
  // Each try makes a new connection, here two, and both send the one track, so giving up the first
  // must leave the microphone running.
  expect(connections.map(({ sent: [sender] }) => sender?.track)).toEqual([microphone.track, microphone.track])
  expect(microphone.track.readyState).toBe('live')
})

test('a media server that is away for long is told of once, and used again as soon as it is back', async () => {
  media = overServer
  exchanges = Array.from({ length: 8 }, () => refusal)
  const errors: (string | null)[] = []
  await enter()
  room.on('media-error', (text) => errors.push(text))
  await settle(60_000)
  // Eight refused tries and the ninth that is accepted make nine connections, but the message
  // comes only once.
  expect([errors, connections.length]).toEqual([['SFU 발행 연결 실패'], 9])
  connections.at(-1)?.become('connected')
  // Null takes the message back.
  expect(errors.at(-1)).toBeNull()
})

test("a participant who can't be received is told of after three more tries, and heard once the way is free", async () => {
  media = overServer
  await enter()
  const states: string[] = []
  room.on('peer-state', ({ state }) => states.push(state))
  exchanges = [refusal]
  await roster('lee#l')
  await settle(2000)
  connections.at(-1)?.become('connected')
  exchanges = Array.from({ length: 6 }, () => refusal)
  connections.at(-1)?.become('failed')
  await settle(60_000)
  connections.at(-1)?.become('connected')
  // After the loss 'connecting' comes three times and then 'failed' once, however many refusals
  // follow. 'failed' is not the end: the later success is still reported.
  expect(states).toEqual(['connecting', 'connected', 'connecting', 'connecting', 'connecting', 'failed', 'connected'])
})

test.each([
  ['publish', { ...overServer, pub_token: undefined }, ['SFU 발행 구성 누락']],
  ['receive', { ...overServer, sub_token: undefined }, ['failed']],
])('without the right to %s, that alone fails, at once', async (_, config, failures) => {
  media = config
  const heard: (string | null)[] = []
  // The listeners are set before start, because a missing right to publish shows while the room is
  // starting.
  room = new CallRoom({ room_id: 'r', self, is_host: false, invitees: [] })
    .on('media-error', (text) => heard.push(text))
    .on('peer-state', ({ state }) => heard.push(state))
  await room.start()
  await roster('lee#l')
  await settle(10_000)
  // The one connection is for the direction that is still allowed. Ten seconds bring no second
  // failure, so a missing token isn't tried again.
  expect([heard, connections.length]).toEqual([failures, 1])
})
