/*
 * Drives PluginHost through the screen as a user would, with the permission bridge replaced by
 * mocks. Three sample plugins are registered once for the whole file, and each test decides what
 * the bridge answers when asked for the stored grant. The tests then follow that answer through
 * asking, refusing, allowing, revoking, switching plugins and recovering from errors.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { onDemand } from '~/foundation/on-demand/on-demand'
import { registerPlugins } from '~/foundation/plugins/registry'
import { samplePlugin } from '~/foundation/plugins/testing/sample-plugin'
import type { PluginGrant } from '~/platform/bridge/namespaces/plugins'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { PluginHost } from './PluginHost'

/**
 * Read at each render of ReportView, so a test can break the view and mend it again before
 * pressing retry.
 */
let isBroken = false
function ReportView() {
  if (isBroken) throw new Error('표를 읽지 못함')
  return '보고서 화면'
}

/**
 * Resolves to a component, as loading a view's code would. A test can make one call fail and let
 * the next succeed.
 */
const loadBoard = vi.fn(async () => () => '상황판 화면')

registerPlugins({
  report: { manifest: samplePlugin('report', { version: '0.2.0', permissions: ['clipboard', 'storage.local'], view: ReportView }) },
  board: { manifest: samplePlugin('board', { view: onDemand(loadBoard) }) },
  memo: { manifest: samplePlugin('memo', { view: () => '메모 화면' }) },
})

const grant = (manifest_version: string, ...permissions: string[]): PluginGrant => ({
  plugin_id: 'report',
  granted_at: '',
  permissions,
  manifest_version,
})
/**
 * Allows shell.open on top of what the report plugin asks for. A grant with more than needed is
 * still valid, as only missing permissions count.
 */
const whole = grant('0.2.0', 'clipboard', 'storage.local', 'shell.open')

const permissions = {
  get: vi.fn<(id: string) => Promise<PluginGrant | null>>(),
  grant: vi.fn(async (_id: string, version: string, allowed: string[]) => grant(version, ...allowed)),
  revoke: vi.fn(async () => {}),
}
const onClose = vi.fn()

// The reset of get also drops answers set by the test before. The mocks for grant and revoke are
// not reset here, so their calls may add up over the tests.
beforeEach(() => {
  isBroken = false
  permissions.get.mockReset()
  onClose.mockReset()
  standInApi({ plugin: { permissions } })
})

/**
 * The async act lets the mocked answer arrive and the resulting render finish before the test
 * looks at the screen.
 */
async function open(answer: PluginGrant | null) {
  permissions.get.mockResolvedValue(answer)
  await act(async () => render(<PluginHost pluginId="report" onClose={onClose} />))
}
const press = (name: string) => act(async () => void fireEvent.click(screen.getByRole('button', { name })))
const isShown = (text: string) => screen.queryByText(text) !== null
/**
 * Being in the document is not enough: a dialog inside an inert element does not count as asking.
 * The text is checked first because getByRole throws when there is no dialog.
 */
const isAsking = () => isShown('이 플러그인이 다음 권한을 요청합니다.') && screen.getByRole('dialog').closest('[inert]') === null

test('a plugin that was never allowed asks at once, and closes when the user refuses', async () => {
  await open(null)
  expect([isAsking(), isShown('보고서 화면')]).toEqual([true, false])
  await press('거부')
  expect(onClose).toHaveBeenCalledOnce()
})

test('what was allowed is not asked for again when it cannot be read, but read again', async () => {
  permissions.get.mockRejectedValueOnce(new Error('offline'))
  await act(async () => render(<PluginHost pluginId="report" onClose={onClose} />))
  // No dialog at all, since a failed read leaves the grant unknown and not null.
  expect([screen.queryByRole('dialog'), isShown('offline')]).toEqual([null, true])
  permissions.get.mockResolvedValue(grant('0.2.0', 'clipboard', 'storage.local'))
  await press('다시 시도')
  expect(isShown('보고서 화면')).toBe(true)
})

// The first row fails on the version although the permissions match; the second has the right
// version but lacks storage.local.
test.each([
  ['an older version', grant('0.1.0', 'clipboard', 'storage.local')],
  ['less than it asks for now', grant('0.2.0', 'clipboard')],
])('a plugin allowed for %s waits to be asked, and stays when the user refuses', async (_, stale) => {
  await open(stale)
  expect([isAsking(), isShown('보고서 화면')]).toEqual([false, false])
  await press('권한 요청')
  await press('거부')
  expect([isAsking(), onClose.mock.calls.length]).toEqual([false, 0])
  await press('권한 요청')
  await press('허용')
  expect(permissions.grant).toHaveBeenLastCalledWith('report', '0.2.0', ['clipboard', 'storage.local'])
  expect(isShown('보고서 화면')).toBe(true)
})

test('taking the permissions back asks for them anew', async () => {
  await open(whole)
  expect(isShown('보고서 화면')).toBe(true)
  await press('더보기')
  await act(async () => void fireEvent.click(screen.getByRole('menuitem', { name: '권한 회수' })))
  // This is the confirm button of the dialog; the entry of the same name pressed before has the
  // role menuitem.
  await press('권한 회수')
  expect(permissions.revoke).toHaveBeenCalledWith('report')
  expect([isAsking(), isShown('보고서 화면')]).toEqual([true, false])
})

test('one plugin never opens on what was allowed to another', async () => {
  // The promise puts its resolve function here once get runs for the report, so the test can
  // answer after the switch to memo.
  let answerReport = (_: PluginGrant) => {}
  permissions.get.mockImplementation((id) =>
    id === 'report' ? new Promise<PluginGrant>((resolve) => (answerReport = resolve)) : new Promise(() => {}),
  )
  const { rerender } = render(<PluginHost pluginId="report" />)
  rerender(<PluginHost pluginId="memo" />)
  // The late answer belongs to the report. Memo's own request never settles, so memo has to go on
  // loading.
  await act(async () => answerReport(grant('1.0.0')))
  expect([isShown('불러오는 중'), isShown('메모 화면')]).toEqual([true, false])
})

test('a plugin that fails leaves the window alone, and can be tried again', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {})
  isBroken = true
  await open(whole)
  // The last of the three is the plugin's name in the header, which stays because it is outside
  // the error boundary.
  expect([isShown('플러그인 오류'), isShown('표를 읽지 못함'), isShown('report')]).toEqual([true, true, true])
  expect(log.mock.calls.map(([label]) => label)).toContain('[plugin:report] crash')
  isBroken = false
  await press('다시 시도')
  expect(isShown('보고서 화면')).toBe(true)
})

test('a view whose code did not arrive is loaded again at the next try', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  loadBoard.mockRejectedValueOnce(new Error('연결 끊김'))
  permissions.get.mockResolvedValue(grant('1.0.0'))
  await act(async () => render(<PluginHost pluginId="board" />))
  // Exactly one call shows that the failed load is not repeated until the user presses retry.
  expect([isShown('화면을 불러오지 못했습니다'), loadBoard.mock.calls.length]).toEqual([true, 1])
  await press('다시 시도')
  expect(isShown('상황판 화면')).toBe(true)
})
