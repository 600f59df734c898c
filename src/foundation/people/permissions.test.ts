// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react'
import { beforeEach, expect, it, vi } from 'vitest'
import { getPermissionState, loadIamPermissions, permissionMatches, setPermissionState, usePermissions } from './permissions'

const initial = getPermissionState()
const answerWith = (answer: () => Response) =>
  vi.stubGlobal(
    'fetch',
    vi.fn(async () => answer()),
  )
const settings = { server_url: 'https://talk.example', client_token: 'T' }

beforeEach(() => {
  setPermissionState(initial, true)
  vi.stubGlobal('api', { getSettings: async () => settings })
})

it.each([
  [['org.settings.manage'], 'org.settings.manage', true],
  [['menu.*'], 'menu.org-admin.view', true],
  [['menu.*'], 'menu', false],
  [['menu.*'], 'menus.view', false],
  [['menu'], 'menu.org-admin.view', false],
  [['*'], 'anything', true],
  [[], 'anything', false],
])('%j grants %s: %s', (granted, required, matches) => {
  expect(permissionMatches(granted, required, false)).toBe(matches)
  expect(permissionMatches(granted, required, true)).toBe(true)
})

it('hides entries that need a permission until the answer is there', async () => {
  answerWith(() => Response.json({ is_super: false, is_ceo: true, permissions: ['menu.*'] }))
  const { result } = renderHook(usePermissions)
  expect([result.current.canSee(''), result.current.canSee('menu.org-admin.view')]).toEqual([true, false])
  await act(loadIamPermissions)
  expect([result.current.canSee('menu.org-admin.view'), result.current.canSee('org.settings.manage')]).toEqual([true, false])
  expect(result.current).toMatchObject({ isCeo: true, isCeoOnly: true, canViewExecDashboard: null })
})

it('takes a super user for the chief executive too, and the server at its word about the dashboards', async () => {
  answerWith(() => Response.json({ is_super: true, can_view_exec: false, permissions: 'none' }))
  await loadIamPermissions()
  const { result } = renderHook(usePermissions)
  expect(result.current).toMatchObject({ isCeo: true, isCeoOnly: false, canViewExecDashboard: false })
  expect(result.current.has('org.settings.manage')).toBe(true)
})

it.each([
  ['refuses', () => answerWith(() => new Response('', { status: 404 }))],
  ['answers no JSON', () => answerWith(() => new Response('<html>'))],
  ['is unknown', () => vi.stubGlobal('api', { getSettings: async () => ({}) })],
])('offers every entry but grants nothing when the server %s', async (_, prepare) => {
  prepare()
  await loadIamPermissions()
  const { result } = renderHook(usePermissions)
  expect([result.current.canSee('org.settings.manage'), result.current.has('org.settings.manage')]).toEqual([true, false])
})
