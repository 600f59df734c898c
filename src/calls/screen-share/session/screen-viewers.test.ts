import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { standInCapture, standInMedia } from '~/calls/engine/testing/stand-in-media'
import type { Signal } from '~/platform/bridge/namespaces/desktop/calls'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { ScreenViewers } from './screen-viewers'

let sent: string[]
let connections: ReturnType<typeof standInMedia>
let viewers: ScreenViewers | undefined

beforeEach(() => {
  sent = []
  connections = standInMedia()
  standInApi({
    voiceCall: { getIceServers: async () => ({ ice_servers: [] }) },
    screenShare: {
      // `push` returns the new length, at least 1, so `ok` is true for every signal recorded.
      sendSignal: async ({ type, to_device_id }: Signal) => ({ ok: Boolean(sent.push(`${type} ${to_device_id}`)) }),
    },
  })
})
afterEach(() => viewers?.stop())

const settle = () => new Promise((resolve) => setTimeout(resolve))
const join = (device: string) => emit(api.screenShare.onSignal, { type: 'screen:join', call_id: 'c', from_device_id: device })

async function watch(device: string) {
  join(device)
  await settle()
  emit(api.screenShare.onSignal, {
    type: 'screen:answer',
    call_id: 'c',
    from_device_id: device,
    accepted: true,
    sdp_answer: { type: 'answer', sdp: 'answer' },
  })
  await settle()
  // Takes the newest link for this device's, so calls must be awaited one after another.
  connections.at(-1)?.become('connected')
}

function share(onRepeatedJoin: 'reannounce' | 'renew' = 'reannounce') {
  const { stream, track } = standInCapture()
  const onCount = vi.fn()
  viewers = new ScreenViewers({ call_id: 'c', capture: stream, videoMaxBitrateKbps: 800, onRepeatedJoin, onCount })
  return { viewers, track, onCount }
}

/** What each viewer gets, in the order in which they came. */
const pictures = () => connections.map(({ sent: [sender] }) => sender?.track)

test('whoever comes while the share is paused sees nothing, nor a new capture, until it goes on', async () => {
  const { viewers, track } = share()
  join('early')
  await settle()
  viewers.setPaused(true)
  join('late')
  await settle()
  expect(pictures().map((picture) => picture?.enabled)).toEqual([false, false])

  // Keeps the old copies, because after the replacement the connections point at new tracks and
  // the old ones could not be checked.
  const before = pictures()
  await viewers.replaceCapture(standInCapture().stream)
  expect(pictures().map((picture) => picture?.enabled)).toEqual([false, false])
  expect(before.map((picture) => picture?.readyState)).toEqual(['ended', 'ended'])

  // Its connection is still to come.
  join('latest')
  // The session exists as soon as the join is handled, with a dark copy. Going on must therefore
  // reach it before its link is made.
  viewers.setPaused(false)
  await settle()
  expect(pictures().map((picture) => picture?.enabled)).toEqual([true, true, true])
  expect(track.readyState, 'the capture is not the viewers’ to stop').toBe('live')
})

test.each([
  ['reannounce', ['screen:invite one', 'screen:invite one'], 1],
  ['renew', ['screen:invite one', 'screen:invite one'], 2],
] as const)('a device that asks again gets its invitation again (%s)', async (onRepeatedJoin, signals, links) => {
  share(onRepeatedJoin)
  join('one')
  await settle()
  join('one')
  await settle()
  expect(sent).toEqual(signals)
  expect(connections).toHaveLength(links)
})

test('one viewer may leave and come back, and the others go on', async () => {
  const { onCount } = share()
  for (const device of ['one', 'two']) await watch(device)
  expect(onCount).toHaveBeenLastCalledWith(2)
  emit(api.screenShare.onSignal, { type: 'screen:end', call_id: 'c', from_device_id: 'one' })
  // No `settle` here: the end of a session has to reach the count synchronously.
  expect(onCount).toHaveBeenLastCalledWith(1)
  join('one')
  await settle()
  expect(connections).toHaveLength(3)
  viewers?.stop()
  // The one who is still being invited is told that the invitation is off.
  expect(sent.slice(-2).sort()).toEqual(['screen:cancel one', 'screen:end two'])
})

test('whoever was not heard to leave may come back, too', async () => {
  const { onCount } = share()
  await watch('one')
  join('one')
  await settle()
  expect(sent).toEqual(['screen:invite one', 'screen:invite one'])
  expect(onCount).toHaveBeenLastCalledWith(0)
  // The second session is still only invited, so this join repeats its invitation, and the answer
  // then connects that same link.
  await watch('one')
  expect(onCount).toHaveBeenLastCalledWith(1)
})
