import { afterEach, expect, it, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { openAndroidMirrorFromCard, openScreenShareFromCard } from './card-openers'
import { messageCard } from './message-card'

// Each row has a field to be dropped or converted: a size given as text, a kind that is an object,
// a source outside the known ones, and a null among the figures, whose number 1284 becomes the
// text "1284".
it.each([
  ['vault_file', { vault_file: { file_id: 'f1', size: '12' } }, { file_id: 'f1' }],
  ['inventory_item', { inventory: { title: '도면', kind: { nested: true } } }, { title: '도면' }],
  ['forwarded', { forward: { source: 'mail', original_body: '본문' } }, { original_body: '본문' }],
  ['report', { report: { kpis: [{ label: '예약', value: 1284 }, null] } }, { kpis: [{ label: '예약', value: '1284' }] }],
])('reads the card of a message of type %s and leaves out what is no such field', (msg_type, payload, record) => {
  // The round trip through JSON removes the keys whose value is undefined, so what is left is
  // exactly what was read.
  expect(JSON.parse(JSON.stringify(messageCard({ msg_type, payload })))).toEqual({ type: msg_type, record })
})

// The rows fail for different reasons: the type has no card, the data is not under the type's key,
// the data is no object, the type is unknown, or there is no payload.
it.each([
  ['standard', { report: {} }],
  ['mail_card', { subject: '키가 없음' }],
  ['secret', { secret: 'text' }],
  ['hologram', { hologram: {} }],
  ['report', null],
])('shows the text of a message of type %s without data of its type', (msg_type, payload) => {
  expect(messageCard({ msg_type, payload })).toBeNull()
})

const openViewer = vi.fn()
afterEach(() => openViewer.mockClear())

// The last row lacks the broadcast id, without which the viewer is asked to join instead.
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

// An ended share, the user's own live share and an ended test each stop at a different check, and
// none may reach the viewer or a plugin.
it('opens neither an ended share nor my own, and no ended test', () => {
  standInApi({ screenShare: { openViewer } })
  openScreenShareFromCard({ status: 'ended' }, false)
  openScreenShareFromCard({ status: 'live' }, true)
  openAndroidMirrorFromCard({ status: 'ended', session_id: 's' })
  expect(openViewer).not.toHaveBeenCalled()
  expect(useAppStore.getState().currentPlugin).toBeNull()
})

// Without a screen call the test goes to the plugin, and the host's tag serves as the name because
// no `host_name` is given.
it('joins the control session of a test whose screen is not shared', () => {
  openAndroidMirrorFromCard({ status: 'live', session_id: 's', host_user_tag: 'moon' })
  const { currentPlugin, consumePluginInitArg } = useAppStore.getState()
  expect(currentPlugin).toBe('android-mirror')
  expect(consumePluginInitArg('android-mirror')).toEqual({ remoteSessionId: 's', hostName: 'moon' })
})
