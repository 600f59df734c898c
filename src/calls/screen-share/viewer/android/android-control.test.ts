import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { emit, listenerCount, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { AndroidControl, type AndroidControlState, androidSessionStatusText, heartbeatMs, initialAndroidControl } from './android-control'

/**
 * "here" is also the device id that `selfInfo` answers in `open`, so this controller counts as the
 * own device.
 */
const mine = { holder_device_id: 'here', holder_name: '한지우', holder_user_tag: 'jiwoo.han' }
/**
 * The blank name makes the status text fall back to the user tag.
 */
const hers = { holder_device_id: 'there', holder_name: '', holder_user_tag: 'harin.park' }
const session = { session_id: 's', status: 'live', control_allowed: true, controller: null, device_label: 'Pixel' }
const service = vi.fn()
let state: AndroidControlState
let control: AndroidControl

beforeEach(() => {
  vi.useFakeTimers()
  service.mockReset()
})
afterEach(() => {
  control.close()
  // A heartbeat or listener that outlives `close` makes the sum 1 or more. The count needs the
  // fake clock, so it comes before the real one returns.
  expect(vi.getTimerCount() + listenerCount(api.plugin.onAndroidSession)).toBe(0)
  vi.useRealTimers()
})

function open(answers: Record<string, unknown>) {
  service.mockImplementation(async (_plugin, operation) => {
    // Looked up at each call, so a test can change an answer after `open`. An operation without an
    // entry answers undefined.
    const answer = answers[operation]
    if (answer instanceof Error) throw answer
    return answer
  })
  standInApi({ screenShare: { selfInfo: async () => ({ device_id: 'here', user_tag: 'jiwoo.han' }) }, plugin: { service } })
  control = new AndroidControl('s', (next) => {
    state = next
  })
  // No time passes, but the promises of the join settle.
  return vi.advanceTimersByTimeAsync(0)
}
const text = () => androidSessionStatusText(state)

test('control is taken, kept alive, and lost to a colleague or by a missed heartbeat', async () => {
  const answers: Record<string, unknown> = {
    'join-remote-session': { ...session, controller: hers },
    'acquire-control': { session: { ...session, controller: mine } },
  }
  await open(answers)
  expect(text()).toBe('현재 제어: harin.park')
  // Sends nothing, as a colleague holds control; the list below therefore has a single key press.
  await control.press('home')
  await control.take(true)
  await control.press('home')
  expect(text()).toBe('제어권 보유 중')
  expect(service.mock.calls.map(([, operation]) => operation)).toEqual(['join-remote-session', 'acquire-control', 'send-remote-input'])

  emit(api.plugin.onAndroidSession, { session: { ...session, controller: hers } })
  // Names the own device but another session, so it must not bring control back.
  emit(api.plugin.onAndroidSession, { session: { ...session, session_id: 'another', controller: mine } })
  expect(state.hasControl).toBe(false)

  await control.take(true)
  answers['heartbeat-control'] = new Error('gone')
  // The first beat comes after one full interval, and its failure alone ends control.
  await vi.advanceTimersByTimeAsync(heartbeatMs)
  expect(state.hasControl).toBe(false)
})

test.each([
  ['HTTP 404', 'Android 공동 테스트 세션이 만료되었습니다.'],
  ['session not_found', 'Android 공동 테스트 세션이 만료되었습니다.'],
  ['서버가 바쁩니다', '서버가 바쁩니다'],
])('a session that cannot be joined (%s) says why', async (failure, said) => {
  await open({ 'join-remote-session': new Error(failure) })
  expect(text()).toBe(said)
})

test('who may only watch is told so', async () => {
  await open({ 'join-remote-session': session })
  // The own device is the controller here, yet the missing permission outweighs that.
  emit(api.plugin.onAndroidSession, { session: { ...session, control_allowed: false, controller: mine } })
  expect([text(), state.hasControl]).toEqual(['보기 전용', false])
  emit(api.plugin.onAndroidSession, { session: { ...session, status: 'ended' } })
  expect(text()).toBe('세션 종료됨')
  expect(androidSessionStatusText(initialAndroidControl)).toBe('원격 세션 미연결')
})
