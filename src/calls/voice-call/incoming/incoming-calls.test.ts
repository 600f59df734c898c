import { beforeEach, expect, test, vi } from 'vitest'
import { getToasts } from '~/foundation/toast/toast'
import type { ReceivedSignal } from '~/platform/bridge/namespaces/desktop/calls'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { keepEarlyCalls } from './early-calls'
import { followIncomingCalls } from './incoming-calls'

const isBusy = vi.fn()
const openWindow = vi.fn()
const sendSignal = vi.fn()
const show = vi.fn()
let calls: ReturnType<typeof followIncomingCalls>

beforeEach(() => {
  // Comes before the default answers below, which it would otherwise wipe out.
  vi.resetAllMocks()
  vi.useFakeTimers()
  isBusy.mockResolvedValue({ busy: false })
  sendSignal.mockResolvedValue({ ok: true })
  standInApi({ voiceCall: { isBusy, openWindow, sendSignal } })
  calls = followIncomingCalls(show)
  return () => {
    calls.close()
    vi.useRealTimers()
  }
})

/**
 * Waiting here lets an invitation get through its busy check. A bare emit leaves that question
 * open.
 */
async function hear(signal: ReceivedSignal): Promise<void> {
  emit(api.voiceCall?.onSignal, signal)
  await vi.advanceTimersByTimeAsync(0)
}
const invite = (room_id: string, more: Partial<ReceivedSignal> = {}) =>
  hear({ type: 'call:room-invite', room_id, from_user_tag: 'harin.park', ...more })
/**
 * Silence is shown as null, which the optional chaining turns into undefined.
 */
const shownRooms = () => show.mock.calls.map(([invite]) => invite?.room_id)

test('one call rings at a time; declining tells its host, and a cancelled call falls silent without a word', async () => {
  await invite('a', { participants: [{}, {}, {}], from_display_name: '박하린', channel_slug: 'seongsu' })
  expect(show).toHaveBeenLastCalledWith({
    room_id: 'a',
    host_tag: 'harin.park',
    host_name: '박하린',
    channel_slug: 'seongsu',
    participants_count: 3,
  })
  // Comes while "a" rings and is dropped, so cancelling it must not silence "a".
  await invite('b')
  await hear({ type: 'call:cancel', room_id: 'b' })
  calls.reject()
  expect(sendSignal.mock.calls).toEqual([[{ type: 'call:room-decline', room_id: 'a', to_user_tag: 'harin.park' }]])

  // Without a sender the host's tag is taken, and the withdrawal below finds the room by its
  // call_id.
  await invite('c', { from_user_tag: undefined, host_user_tag: 'jiwoo.han' })
  await hear({ type: 'call:handled', call_id: 'c' })
  // In order: "a" rings, is declined, "c" rings, is answered on another device. Only the decline
  // sent a signal.
  expect(shownRooms()).toEqual(['a', undefined, 'c', undefined])
  expect(sendSignal).toHaveBeenCalledTimes(1)
})

test('a user in a call hears nothing, nor does one whose caller hung up before the host had answered', async () => {
  isBusy.mockResolvedValueOnce({ busy: true })
  await invite('busy')
  // Emitted without waiting, so that the cancel arrives while the busy check is still under way.
  emit(api.voiceCall?.onSignal, { type: 'call:room-invite', room_id: 'gone' })
  await hear({ type: 'call:cancel', room_id: 'gone' })
  expect(show).not.toHaveBeenCalled()

  // A busy check that fails counts as not busy: better to ring than to lose the call.
  isBusy.mockRejectedValueOnce(new Error('no answer'))
  await invite('rings')
  expect(shownRooms()).toEqual(['rings'])
})

test('while the window of an accepted call opens nothing rings; then its own word counts', async () => {
  // A window that fails to open ends the waiting at once, which is why "b" can ring straight
  // after.
  openWindow.mockRejectedValueOnce(new Error('no window'))
  await invite('a')
  await calls.accept()
  expect(getToasts()).toMatchObject([{ message: '통화 창을 열지 못했습니다: no window' }])
  await invite('b')
  await calls.accept()
  expect(openWindow).toHaveBeenLastCalledWith({ room_id: 'b', role: 'guest', host_tag: 'harin.park', participants_count: 1 })

  // "c" is dropped because the window of "b" is still opening. A look within the next second finds
  // the user busy and ends that wait, so "d" is turned away by the busy check itself, and "e"
  // rings once the user is free.
  await invite('c')
  isBusy.mockResolvedValue({ busy: true })
  await vi.advanceTimersByTimeAsync(1000)
  await invite('d')
  isBusy.mockResolvedValue({ busy: false })
  await invite('e')
  expect(shownRooms()).toEqual(['a', undefined, 'b', undefined, 'e'])

  // A window that never came up keeps nobody out for long.
  await calls.accept()
  // After 9000 ms the limit of 10,000 is not reached and "f" is dropped; the next 1000 reach it
  // and "g" rings. The slice skips the five entries checked above.
  await vi.advanceTimersByTimeAsync(9000)
  await invite('f')
  await vi.advanceTimersByTimeAsync(1000)
  await invite('g')
  expect(shownRooms().slice(5)).toEqual([undefined, 'g'])
})

test('who called before anything could ring does so now, unless they have hung up', async () => {
  // Ends the follower from the setup, so that only keepEarlyCalls hears the next signals.
  calls.close()
  keepEarlyCalls()
  await invite('gone')
  await invite('early')
  await hear({ type: 'call:cancel', call_id: 'gone' })
  calls = followIncomingCalls(show)
  await vi.advanceTimersByTimeAsync(0)
  expect(shownRooms()).toEqual(['early'])
})
