import { act, cleanup, fireEvent, render, screen, within } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { standInCapture, standInMedia } from '~/calls/engine/testing/stand-in-media'
import { openPluginWith } from '~/foundation/plugins/open-plugin'
import { createPluginContext } from '~/foundation/plugins/plugin-context'
import { useAppStore } from '~/foundation/store/app-store'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { manifest } from '.'
import { AndroidMirrorView } from './AndroidMirrorView'

const ctx = createPluginContext({ ...manifest, platforms: ['desktop'], requiresDesktopHost: true })
const notify = vi.fn()
const openViewer = vi.fn(async () => undefined)
const session = { id: 's', deviceLabel: 'Pixel · USB', status: 'running', controlEnabled: true, windowTitle: 'mirror' }
let answers: Record<string, unknown>
let calls: [operation: string, request: unknown][]

beforeEach(() => {
  notify.mockReset()
  openViewer.mockClear()
  standInMedia()
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia: async () => standInCapture().stream } })
  calls = []
  answers = {
    diagnostics: { adb: { ok: true }, devices: [{ serial: 'x', label: 'Pixel', state: 'unauthorized' }], sessions: [session] },
    'set-control-enabled': session,
    'create-remote-session': { session_id: 'co-test', local_session_id: 's', status: 'live' },
  }
  // Records the call before it answers, so an operation that fails is counted too. An Error among
  // the answers is thrown, a promise holds the operation open until it resolves, and an operation
  // without an answer gives undefined.
  const service = async (_plugin: string, operation: string, request?: object | string) => {
    calls.push([operation, request])
    const answer = answers[operation]
    if (answer instanceof Error) throw answer
    return answer
  }
  standInApi({
    plugin: { service },
    sendMessage: async () => ({ notification_id: 'm' }),
    capture: { permission: async () => ({ status: 'granted' }), listSources: async () => [{ id: 'w', name: 'mirror' }] },
    screenShare: { selfInfo: async () => ({ device_id: 'here' }), setActive: async () => undefined, openViewer },
  })
  const channel = { slug: 'notice', name: '공지', visibility: 'public' as const }
  useAppStore.setState({ channels: [channel], subscriptions: [{ channel_slug: 'notice' }], pluginInitArg: null })
})
afterEach(cleanup)

/**
 * Waits for a real 10 ms inside act, so that the chain of answered promises and the state they set
 * are done before anything is expected.
 */
const settle = () => act(() => new Promise((resolve) => setTimeout(resolve, 10)))
const open = () => {
  render(<AndroidMirrorView ctx={{ ...ctx, notify }} />)
  return settle()
}
const press = (name: string, role = 'button') => {
  fireEvent.click(screen.getByRole(role, { name }))
  return settle()
}
/**
 * Needs an open view with a session that can be shared. The option it picks is the channel that
 * was put into the store before the test.
 */
async function share() {
  await press('공유')
  fireEvent.click(screen.getByRole('option', { name: /공지/ }))
  await press('보내기')
  expect(notify).toHaveBeenLastCalledWith('채널에 공유했습니다', 'success')
}
const asked = (operation: string) => calls.filter(([name]) => name === operation).map(([, request]) => request)

test('a shared session tells all its tests who may operate it, and takes them along when it is stopped', async () => {
  await open()
  await share()

  // The test goes on while the tool is closed, and beside the next one.
  cleanup()
  // The view is mounted anew here, so the first test can only be found again below if it is kept
  // outside the component.
  await open()
  // Another remote id for the same local session: from here on both 'co-test' and 'next' belong to
  // 's'.
  answers['create-remote-session'] = { session_id: 'next', local_session_id: 's', status: 'live' }
  await share()

  // The first update fails, yet the second must still be sent. The session starts with control
  // allowed, so one press asks for false.
  answers['update-remote-session'] = new Error('연결 없음')
  await press('원격 제어', 'switch')
  expect(asked('set-control-enabled')).toEqual([{ sessionId: 's', enabled: false }])
  expect(asked('update-remote-session')).toEqual([
    { remoteSessionId: 'co-test', control_allowed: false },
    { remoteSessionId: 'next', control_allowed: false },
  ])
  expect(notify).toHaveBeenLastCalledWith('서버 원격 세션 동기화 실패: 연결 없음', 'error')

  answers['end-remote-session'] = new Error('연결 없음')
  await press('중지')
  expect(asked('end-remote-session')).toEqual([{ remoteSessionId: 'co-test' }, { remoteSessionId: 'next' }])
  // Colleagues' tests are ended before the device's own session is stopped, and their failure must
  // not keep the session running.
  expect(
    calls
      .map(([name]) => name)
      .filter((name) => /end|stop/.test(name))
      .at(-1),
  ).toBe('stop')
})

test('a test that has expired is forgotten when control is switched, without a word', async () => {
  await open()
  await share()
  answers['update-remote-session'] = new Error('HTTP 404')
  await press('원격 제어', 'switch')
  await press('원격 제어', 'switch')
  // The 404 of the first switch drops the remote id, so the second switch has nobody left to tell.
  // The one notice is that of the sharing.
  expect(asked('update-remote-session')).toHaveLength(1)
  expect(notify).toHaveBeenCalledOnce()
})

// The columns are the card's argument, the answer to joining, how often the viewer opens, and part
// of the notice. Spaces around the id are cut off. The viewer opens only for the card that also
// names the call and the sharer's device, and a failure stays visible as a banner besides the
// notice.
test.each([
  [{ remoteSessionId: ' t ', screenCallId: 'c', screenSharerDeviceId: 'd', hostName: '박하린' }, undefined, 1, '참여했습니다'],
  [{ remoteSessionId: 't' }, undefined, 0, '참여했습니다'],
  [{ remoteSessionId: 't' }, new Error('session not_found'), 0, '만료되었거나 종료되었습니다'],
])('a card that leads here joins its test: %j', async (arg, answer, viewers, said) => {
  answers['join-remote-session'] = answer
  openPluginWith('android-mirror', arg)
  await open()
  expect(asked('join-remote-session')).toEqual([{ remoteSessionId: 't' }])
  expect(openViewer).toHaveBeenCalledTimes(viewers)
  expect(notify).toHaveBeenLastCalledWith(expect.stringContaining(said), expect.anything())
  const banner = within(screen.getByRole('region', { name: '기기' })).queryByRole('alert')
  expect(Boolean(banner)).toBe(Boolean(answer))
})

test('a device that has not allowed it can’t be mirrored', async () => {
  await open()
  expect(screen.getByText('권한 대기')).toBeTruthy()
  expect(screen.getByRole('button', { name: '시작' }).matches(':disabled')).toBe(true)
})

/**
 * Serial and model are the same word, so a row can be pressed by it even where two devices share a
 * label.
 */
const device = (model: string, label: string) => ({ serial: model, model, device: '-', label, state: 'device' })

test('a device and its session are chosen together, and no other device’s session can be shared', async () => {
  const { deviceLabel } = session
  answers.diagnostics = {
    devices: [device('tablet', 'Tablet'), device('one', deviceLabel), device('two', deviceLabel), device('idle', 'Idle')],
    sessions: [session, { ...session, id: 'twin', status: 'starting' }, { ...session, id: 't', deviceLabel: 'Tablet' }],
  }
  await open()
  // Each row goes on from the state that the one before left. 'one' and 'two' bear the same label,
  // so both fit the running and the starting session, and pressing 'two' again keeps the session
  // chosen last. 'idle' has no session: the tablet's stays on show but can't be shared.
  for (const [pressed, chosen, shown, rests] of [
    [null, 'one', 'Pixel · USB · running', false],
    ['tablet', 'tablet', 'Tablet · running', false],
    ['idle', 'idle', 'Tablet · running', true],
    ['two', 'two', 'Pixel · USB · running', false],
    ['starting', 'two', 'Pixel · USB · starting', false],
    ['two', 'two', 'Pixel · USB · starting', false],
    ['Tablet', 'tablet', 'Tablet · running', false],
  ] as const) {
    if (pressed) fireEvent.click(screen.getByText(pressed))
    await settle()
    // The chosen row is known by its aria-current, which only the selected device has.
    expect(screen.getByRole('button', { current: true }).textContent, `after ${pressed}`).toContain(chosen)
    expect(screen.getByText(shown)).toBeTruthy()
    expect(screen.getByRole('button', { name: '공유' }).matches(':disabled')).toBe(rests)
  }
})

test('a device that is chosen while another starts stays chosen with its session, which can be shared', async () => {
  const started = { ...session, id: 'late', deviceLabel: 'Slow' }
  // Takes over the promise's resolve, so the start stays pending until the test calls this with
  // the new session.
  let answer = (_session: object) => {}
  answers.start = new Promise((resolve) => {
    answer = resolve
  })
  answers.diagnostics = { devices: [device('slow', 'Slow'), device('ready', session.deviceLabel)], sessions: [session] }
  await open()
  fireEvent.click(screen.getByText('slow'))
  await press('시작')
  fireEvent.click(screen.getByText('ready'))
  // Changed before the start is answered, so that diagnostics read afterwards list both sessions
  // and the choice between them is really tested.
  answers.diagnostics = { ...(answers.diagnostics as object), sessions: [session, started] }
  answer(started)
  await settle()
  expect(screen.getByText('Pixel · USB · running')).toBeTruthy()
  expect(screen.getByRole('button', { name: '공유' }).matches(':disabled')).toBe(false)
})
