// @vitest-environment happy-dom

import { act, renderHook, waitFor } from '@testing-library/react'
import { beforeEach, expect, it, vi } from 'vitest'
import type { AppSettings } from '~/platform/bridge/records'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { useAppStore } from '../store/app-store'
import { announceUserChange } from '../store/user-change'
import { getPermissionState, loadIamPermissions, permissionMatches, setPermissionState, usePermissions } from './permissions'

/**
 * Taken before a test has run, to put the permission state back each time.
 */
const initial = getPermissionState()
/**
 * Takes a function and not a finished response, because a response's body can be read only once
 * and several loads may ask.
 */
const answerWith = (answer: () => Response) =>
  vi.stubGlobal(
    'fetch',
    vi.fn(async () => answer()),
  )
const settings = { server_url: 'https://talk.example', client_token: 'T' }

beforeEach(() => {
  // `true` replaces the whole state and does not merge into it.
  setPermissionState(initial, true)
  standInApi({ getSettings: async () => settings })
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
  // Only the star is cut from `menu.*`, so the rest must start with `menu.` including the dot.
  // That rules out both `menu` and `menus.view`.
  expect(permissionMatches(granted, required, false)).toBe(matches)
  // A super user passes whatever the grants are, even with an empty list.
  expect(permissionMatches(granted, required, true)).toBe(true)
})

it('hides entries that need a permission until the answer is there', async () => {
  // Leaves out `can_view_exec`, which has to come out as null and not as false.
  answerWith(() => Response.json({ is_super: false, is_ceo: true, permissions: ['menu.*'] }))
  const { result } = renderHook(usePermissions)
  // An entry that needs no permission is offered at once, the other only after the answer.
  expect([result.current.canSee(''), result.current.canSee('menu.org-admin.view')]).toEqual([true, false])
  await act(loadIamPermissions)
  expect([result.current.canSee('menu.org-admin.view'), result.current.canSee('org.settings.manage')]).toEqual([true, false])
  expect(result.current).toMatchObject({ isCeo: true, isCeoOnly: true, canViewExecDashboard: null })
})

it('takes a super user for the chief executive too, and the server at its word about the dashboards', async () => {
  // The permissions are a text here where a list belongs, and the remaining fields must still be
  // taken over.
  answerWith(() => Response.json({ is_super: true, can_view_exec: false, permissions: 'none' }))
  await loadIamPermissions()
  const { result } = renderHook(usePermissions)
  expect(result.current).toMatchObject({ isCeo: true, isCeoOnly: false, canViewExecDashboard: false })
  expect(result.current.has('org.settings.manage')).toBe(true)
})

it.each([
  ['refuses', () => answerWith(() => new Response('', { status: 404 }))],
  ['answers no JSON', () => answerWith(() => new Response('<html>'))],
  ['is unknown', () => standInApi({ getSettings: async () => ({}) })],
])('offers every entry but grants nothing when the server %s', async (_, prepare) => {
  prepare()
  await loadIamPermissions()
  const { result } = renderHook(usePermissions)
  // After a failure `canSee` lets everything through, while `has` still looks at the grants, and
  // those are empty.
  expect([result.current.canSee('org.settings.manage'), result.current.has('org.settings.manage')]).toEqual([true, false])
})

it('asks anew for the next user, and drops the answer that was on its way for the last', async () => {
  let answerLate = (_answer: Response) => {}
  const late = new Promise<Response>((resolve) => {
    answerLate = resolve
  })
  // The first request gets the answer that is held back, later ones get the prompt answer with
  // `mail.read`.
  const fetched = vi.fn(async () => Response.json({ permissions: ['mail.read'] })).mockReturnValueOnce(late)
  vi.stubGlobal('fetch', fetched)
  const { result } = renderHook(usePermissions)
  const lastUsersLoad = loadIamPermissions()
  // Makes sure that the first user's request has taken the held-back answer before the user
  // changes.
  await waitFor(() => expect(fetched).toHaveBeenCalledOnce())

  act(() => {
    // Clears the mark that this user was already asked about. The new tag then runs the hook's
    // effect again, and together they cause the second request.
    announceUserChange()
    useAppStore.setState({ settings: { ...settings, user_tag: 'harin' } as AppSettings })
  })
  await waitFor(() => expect(result.current.has('mail.read')).toBe(true))
  // Would make the next user a super user if the guard taken at the start of the load did not
  // notice the change.
  answerLate(Response.json({ is_super: true }))
  await act(() => lastUsersLoad)
  expect(result.current.isSuper).toBe(false)

  act(announceUserChange)
  // The announcement alone puts the permissions back to their initial state, before a new user is
  // known.
  expect(result.current).toMatchObject({ loaded: false })
})
