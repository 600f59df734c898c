import { act, fireEvent, render, screen } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { clearToasts, getToasts } from '~/foundation/toast/toast'
import type { InstalledPlugin, MarketplaceEntry } from '~/platform/bridge/namespaces/plugins'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { useInstalledExternalPlugins } from './external'
import { PluginMarketDialog } from './PluginMarketDialog'

vi.mock('~/foundation/kit/dialogs/prompts')
const published = (plugin_id: string, display_name: string, installed_version: string | null): MarketplaceEntry => ({
  plugin_id,
  display_name,
  description: '',
  owner_kind: '',
  category: 'work',
  latest_version: '2.0.0',
  status: 'published',
  installed: installed_version !== null,
  installed_version,
})
const installed = (id: string, name: string): InstalledPlugin => ({ id, version: '1.0.0', manifest: { id, name, version: '1.0.0' } })

let installs: InstalledPlugin[]
/**
 * `listMarketplace` looks at `installs` on each call, so Parking turns from not installed to 2.0.0
 * once a test has added it. With notes behind at 1.0.0 and old not published at all, the three
 * rows cover install, update and withdrawn.
 */
const plugins = {
  listMarketplace: vi.fn(async () => [
    published('Parking', '주차', installs.some(({ id }) => id === 'Parking') ? '2.0.0' : null),
    published('notes', '회의록', '1.0.0'),
  ]),
  listInstalled: async () => installs,
  installFromRegistry: vi.fn(),
  uninstall: vi.fn(),
}

// `mockClear` drops the recorded calls but keeps the implementation; the failure test counts loads
// and would otherwise include those of earlier tests.
beforeEach(() => {
  installs = [installed('notes', '회의록'), installed('old', '옛 메모')]
  clearToasts()
  plugins.listMarketplace.mockClear()
  standInApi({ plugins })
})

/** The tools list beside the dialog. */
function InstalledNames() {
  const names = useInstalledExternalPlugins().map((plugin) => plugin.name)
  return <output>{names.join(' ')}</output>
}

const openMarket = () =>
  act(async () =>
    render(
      <>
        <InstalledNames />
        <PluginMarketDialog open onClose={() => {}} />
      </>,
    ),
  )
const rows = () => screen.queryAllByRole('listitem').map((row) => row.textContent)
/**
 * The async `act` lets the promises started by the click settle before the next expectation. A
 * string name must equal the whole text, so '설치' does not hit '설치됨'.
 */
const press = (name: string | RegExp) => act(async () => void fireEvent.click(screen.getByText(name)))
const toasts = () => getToasts().map(({ level, title, message }) => [level, title, message])

test('lists what is published, then what is installed but published no more, and finds both', async () => {
  await openMarket()
  expect(rows()).toEqual([
    expect.stringMatching(/주차.*설치$/),
    expect.stringMatching(/회의록.*업데이트$/),
    expect.stringMatching(/옛 메모.*목록에서 내려감.*설치됨$/),
  ])
  // The 2 counts notes and old; Parking is not installed yet.
  await press('설치됨 2')
  expect(rows()).toHaveLength(2)
  await press('전체')
  // Trimmed and in lower case this is 'park', which is found in the id Parking, not in the Korean
  // name.
  fireEvent.change(screen.getByRole('searchbox'), { target: { value: ' pARK ' } })
  expect(rows()).toEqual([expect.stringContaining('주차')])
})

test('an installed plugin is in the tools list at once', async () => {
  // `installs` must change before the answer, because the reloads that follow a success read it.
  plugins.installFromRegistry.mockImplementation(async (id: string, version: string) => {
    installs = [...installs, installed(id, '주차')]
    return { ok: true, id, version }
  })
  await openMarket()
  await press('설치')
  expect(plugins.installFromRegistry).toHaveBeenCalledWith('Parking', '2.0.0')
  expect(toasts()).toEqual([['success', undefined, '‘주차’ 설치됨 — 왼쪽 플러그인 목록에서 열 수 있습니다.']])
  // An `output` element has the role status. `hidden` finds it even where the open dialog takes
  // the rest of the page out of the accessibility tree.
  expect(screen.getByRole('status', { hidden: true }).textContent).toBe('회의록 옛 메모 주차')
  expect(rows()[0]).toMatch(/설치됨$/)
})

test.each([
  ['a refusal', async () => ({ ok: false, id: 'Parking', version: '2.0.0' }), '설치 실패'],
  ['an error', async () => Promise.reject(new Error('디스크가 가득 찼습니다')), '디스크가 가득 찼습니다'],
])('%s is a failed install, and changes nothing', async (_, answer, message) => {
  plugins.installFromRegistry.mockImplementation(answer)
  const changed = vi.fn()
  // The name must equal the one `notifyPluginsChanged` dispatches, or the count of zero below
  // would prove nothing.
  window.addEventListener('parlora:plugins-changed', changed)
  await openMarket()
  await press('설치')
  window.removeEventListener('parlora:plugins-changed', changed)
  expect(toasts()).toEqual([['error', '설치 실패', message]])
  // No change event, and one load only: the one from opening the dialog.
  expect([changed.mock.calls.length, plugins.listMarketplace.mock.calls.length]).toEqual([0, 1])
  expect(rows()[0]).toMatch(/설치$/)
})

test('removes only what the user confirms', async () => {
  plugins.uninstall.mockImplementation(async (id: string) => {
    installs = installs.filter((plugin) => plugin.id !== id)
  })
  await openMarket()
  const remove = () => act(async () => void fireEvent.click(screen.getByRole('button', { name: '옛 메모 제거' })))
  // The answers are used up in order: the first click is declined, the second confirmed.
  vi.mocked(askConfirmation).mockResolvedValueOnce(false).mockResolvedValueOnce(true)
  await remove()
  expect([plugins.uninstall.mock.calls.length, rows().length]).toEqual([0, 3])
  await remove()
  expect([toasts(), rows().length]).toEqual([[['info', undefined, '‘옛 메모’ 제거됨']], 2])
})

test('a market that does not answer says so', async () => {
  // Only the first load fails; the reload gets the usual list again.
  plugins.listMarketplace.mockRejectedValueOnce(new Error('레지스트리에 연결할 수 없습니다'))
  await openMarket()
  expect(screen.getByRole('alert').textContent).toBe('레지스트리에 연결할 수 없습니다')
  await press('새로고침')
  expect(rows()).toHaveLength(3)
})
