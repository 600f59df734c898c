/*
 * Renders the tools section and the tasks badge with a small set of registered plugins, each there
 * for one rule: who may see it, where it runs or how it opens. Permissions start out as not
 * loaded, and a test that needs them grants them itself.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { beforeEach, expect, it, vi } from 'vitest'
import { setPermissionState } from '~/foundation/people/permissions'
import type { PluginManifest } from '~/foundation/plugins/manifest'
import { registerPlugins } from '~/foundation/plugins/registry'
import { samplePlugin } from '~/foundation/plugins/testing/sample-plugin'
import { useAppStore } from '~/foundation/store/app-store'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { TasksBadge } from './TasksBadge'
import { ToolsSection } from './ToolsSection'

const tool = (id: string, more?: Partial<PluginManifest>) => ({ manifest: samplePlugin(id, more) })
const launch = vi.fn()

beforeEach(() => {
  localStorage.clear()
  standInApi({ getSettings: async () => ({}) })
  useAppStore.setState(useAppStore.getInitialState())
  // `email` and `engine-room` must never be listed, `org-admin` only with its permission, and
  // `camera` is listed although it can't run here.
  const tools = [
    tool('email'),
    tool('tasks'),
    tool('camera', { platforms: ['desktop'] }),
    tool('memo', { launchMode: 'window', launch }),
    tool('org-admin', { category: 'security', requiredPermission: 'menu.org-admin.view' }),
    tool('engine-room', { hidden: true }),
  ]
  registerPlugins(Object.fromEntries(tools.map((each) => [each.manifest.id, each])))
  setPermissionState({ loaded: false, failed: false, perms: [] })
})

/**
 * A button with nothing but an icon has no text, so each category counts as an empty string.
 */
const names = () => screen.getAllByRole('button').map((button) => button.textContent)

it('offers the tools of one category that the user may open', async () => {
  localStorage.setItem('parlora.pluginCategory', 'security')
  render(<ToolsSection isOpen onToggle={vi.fn()} />)
  // While the rights are on their way, the chosen category has no tool.
  expect(names()).toEqual(['플러그인', '', 'tasks', 'camera', 'memo', '플러그인 마켓'])
  // `menu.*` covers `menu.org-admin.view`. A second category button appears, and the stored
  // `security` now takes hold without a click.
  await act(async () => setPermissionState({ loaded: true, perms: ['menu.*'] }))
  expect(names()).toEqual(['플러그인', '', '', 'org-admin', '플러그인 마켓'])
})

it('opens a tool in its own way, and the page of one that cannot run here', () => {
  render(<ToolsSection isOpen onToggle={vi.fn()} />)
  const open = (name: string) => fireEvent.click(screen.getByRole('button', { name }))
  open('memo')
  expect(launch).toHaveBeenCalledOnce()
  // The tool has its own window, so the view in the app must stay as it was.
  expect(useAppStore.getState().currentPlugin).toBeNull()
  // The icon's label is part of the row's accessible name, hence the longer name.
  open('camera 데스크톱 전용')
  expect(useAppStore.getState().currentPlugin).toBe('camera')
})

// The columns are unread, overdue, the text shown and the hint. Without any count nothing is
// rendered, so there is no hint to find either.
it.each([
  [3, 2, '3', '마감 지남 2 · 미열람 3'],
  [0, 2, '2', '마감 지남 2 · 미열람 0'],
  [120, 0, '99+', '미열람 120'],
  [0, 0, '', undefined],
])('counts %i unread and %i late tasks', (unread, overdue, text, hint) => {
  useAppStore.setState({ tasksUnreadCount: unread, tasksStats: { assigned_active: 0, requester_active: 0, overdue } })
  const { container } = render(<TasksBadge />)
  expect(container.textContent).toBe(text)
  expect(container.querySelector('[data-tooltip]')?.getAttribute('data-tooltip')).toBe(hint)
})
