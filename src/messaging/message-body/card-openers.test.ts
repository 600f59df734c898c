import { afterEach, expect, it, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { clearToasts, getToasts } from '~/foundation/toast/toast'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { openAndroidMirrorFromCard, openScreenShareFromCard } from './card-openers'

const openViewer = vi.fn()
// The mock is shared by the tests, and some compare its whole list of calls, so earlier calls must
// not remain.
afterEach(() => openViewer.mockClear())

// The third row says broadcast but has no broadcast id, so it must fall back to joining. Its
// undefined `sharer_device_id` does not matter to `toEqual`.
it.each([
  [
    { status: 'live', call_id: 'c', sharer_tag: 'lee', sharer_device_id: 'd' },
    { mode: 'join', sharer_device_id: 'd' },
  ],
  [
    { status: 'live', call_id: 'c', sharer_tag: 'lee', mode: 'broadcast', broadcast_id: 'b' },
    { mode: 'broadcast', broadcast_id: 'b' },
  ],
  [{ status: 'live', call_id: 'c', sharer_tag: 'lee', mode: 'broadcast' }, { mode: 'join' }],
] as const)('opens the shared screen of %j', (share, expected) => {
  standInApi({ screenShare: { openViewer } })
  openScreenShareFromCard(share, false)
  expect(openViewer.mock.calls).toEqual([[{ call_id: 'c', from_name: 'lee', ...expected }]])
})

// The second opener names both a call and a sharing device, which sends it to the viewer and not
// to the plugin.
it.each([
  () => openScreenShareFromCard({ status: 'live', call_id: 'c' }, false),
  () => openAndroidMirrorFromCard({ status: 'live', session_id: 's', screen_call_id: 'c', screen_sharer_device_id: 'd' }),
])('says why the host shows no shared screen', async (open) => {
  standInApi({ screenShare: { openViewer: () => Promise.reject(new Error('데스크톱 앱에서 쓸 수 있는 기능입니다.')) } })
  open()
  // The toast comes only after the rejected promise has been handled, later than `open` returns,
  // hence the waiting.
  await vi.waitFor(() =>
    expect(getToasts()).toMatchObject([{ message: '새 창을 열지 못했습니다: 데스크톱 앱에서 쓸 수 있는 기능입니다.' }]),
  )
  clearToasts()
})

it('opens neither an ended share nor my own, and no ended test', () => {
  standInApi({ screenShare: { openViewer } })
  openScreenShareFromCard({ status: 'ended' }, false)
  openScreenShareFromCard({ status: 'live' }, true)
  openAndroidMirrorFromCard({ status: 'ended', session_id: 's' })
  expect(openViewer).not.toHaveBeenCalled()
  // The next test opens a plugin in the same app store and nothing here resets it, so this check
  // has to run before that one.
  expect(useAppStore.getState().currentPlugin).toBeNull()
})

it('joins the control session of a test whose screen is not shared', () => {
  openAndroidMirrorFromCard({ status: 'live', session_id: 's', host_user_tag: 'moon' })
  const { currentPlugin, consumePluginInitArg } = useAppStore.getState()
  expect(currentPlugin).toBe('android-mirror')
  // The plugin also gets the keys for the screen call, but they are undefined here, and `toEqual`
  // passes over them.
  expect(consumePluginInitArg('android-mirror')).toEqual({ remoteSessionId: 's', hostName: 'moon' })
})
