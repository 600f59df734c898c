import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { getToasts } from '~/foundation/toast/toast'
import { iamApi } from '../iam/service'
import { holderOf, standInIam } from '../testing/stand-in-iam'
import { RolesTab } from './RolesTab'
import { useRoleTicks } from './role-ticks'

/**
 * A hook needs a component to run in. As this one owns the ticks, unmounting it discards them, as
 * leaving the console would.
 */
const Tab = ({ me }: { me: ReturnType<typeof holderOf> }) => <RolesTab me={me} ticks={useRoleTicks()} />

/**
 * `role` overrides the fields of the one default role, and `answers` replaces whole routes. The
 * returned log keeps growing after the render, so tests can read it later.
 */
function showRole(role: object, me: ReturnType<typeof holderOf>, answers = {}) {
  const requests = standInIam({
    'GET /roles': { roles: [{ id: 'r1', slug: 'editor', name: '편집자', ...role }] },
    'GET /catalog': { by_group: { misc: ['one', 'two', 'three'].map((key) => ({ key })) } },
    ...answers,
  })
  render(<Tab me={me} />)
  return requests
}

/**
 * `box` waits for the checkbox to appear, while `button` looks once and gives null, which is what
 * a check for absence needs. The catalog above supplies only keys, so boxes are found by key.
 */
const box = (name: string) => screen.findByRole<HTMLInputElement>('checkbox', { name })
const button = (name: string) => screen.queryByRole('button', { name })

test('holders that could not be loaded are not passed off as none', async () => {
  showRole({}, holderOf(), { 'GET /assignments': new Response('', { status: 500 }) })
  await screen.findByText('보유자를 불러오지 못했습니다.')
  // Covers both ways of claiming that nobody holds the role: the empty box and a count of 0.
  expect(screen.queryByText(/배정 없음|보유자 0/)).toBeNull()
  expect(getToasts()).toEqual([])
})

test('who is denied the role is marked, and no holder of it', async () => {
  const assignments = [
    { assignment_id: 'a1', principal_id: 'harin', effect: 'allow' },
    { assignment_id: 'a2', principal_id: 'donghyun', effect: 'deny' },
    { assignment_id: 'a3', principal_id: 'minjun' },
  ]
  showRole({}, holderOf(), { 'GET /assignments': { assignments } })
  // `a1` allows and `a3` names no effect, so both count; `a2` denies and does not.
  await screen.findByRole('heading', { name: '이 역할 보유자 2' })
  expect(screen.getByText('deny').previousSibling?.textContent).toBe('donghyun')
})

test('keys are saved in the order ticked, with those that the catalog lacks, and a refusal keeps the ticks', async () => {
  const requests = showRole({ permissions: ['one', 'retired'] }, holderOf('roles.edit'), {
    'PATCH /roles/r1': new Response('<html>', { status: 502 }),
  })
  // From `one, retired`, the clicks give `retired`, then `retired, three`, then `retired, three,
  // one`.
  for (const key of ['one', 'three', 'one']) fireEvent.click(await box(key))
  fireEvent.click(screen.getByRole('button', { name: '저장' }))
  await waitFor(() => expect(getToasts()).toMatchObject([{ message: 'HTTP 502' }]))
  // The refused save is also the last request, so no reload followed it.
  expect(requests.at(-1)).toBe('PATCH /roles/r1 {"permissions":["retired","three","one"]}')
  expect((await box('three')).checked).toBe(true)
  expect(button('저장')).not.toBeNull()
})

test('a system role can be granted, but neither changed nor archived', async () => {
  showRole({ system: true }, holderOf('roles.edit', 'roles.delete', 'roles.assign'))
  expect((await box('one')).disabled).toBe(true)
  expect(button('보관')).toBeNull()
  expect(button('역할 부여')).not.toBeNull()
})

test('unsaved ticks outlive a click on another role, and their save leaves a colleague’s alone', async () => {
  const role = (id: string, ...permissions: string[]) => ({ id, slug: id, name: id, permissions })
  const stored = { roles: [role('r1', 'one'), role('r2')] }
  const requests = showRole({}, holderOf('roles.edit'), { 'GET /roles': stored })
  fireEvent.click(await box('two'))
  fireEvent.click(screen.getByRole('button', { name: /^r2/ }))
  // The ticks belong to r1, so r2 offers nothing to save.
  expect(button('저장')).toBeNull()
  fireEvent.click(screen.getByRole('button', { name: /^r1/ }))
  expect((await box('two')).checked).toBe(true)
  // Set before the click on save, so the read within the save already finds the colleague's
  // `three`.
  stored.roles = [role('r1', 'one', 'three')]
  fireEvent.click(screen.getByRole('button', { name: '저장' }))
  await waitFor(() => expect(requests).toContain('PATCH /roles/r1 {"permissions":["one","two","three"]}'))
})

test('a colleague’s permission that came onto the screen between tick and save stands there ticked afterwards', async () => {
  const role = (id: string, ...permissions: string[]) => ({ id, slug: id, name: id, permissions })
  const stored = { roles: [role('r1', 'one'), role('r2')] }
  showRole({}, holderOf('roles.edit'), { 'GET /roles': stored })
  const saveAs = async (...roles: typeof stored.roles) => {
    fireEvent.click(screen.getByRole('button', { name: '저장' }))
    stored.roles = roles
    await waitFor(() => expect(button('저장')).toBeNull())
  }
  fireEvent.click(await box('two'))
  fireEvent.click(screen.getByRole('button', { name: /^r2/ }))
  fireEvent.click(await box('one'))
  // Saving r2 reloads all roles, which brings `three` into r1 while its own `two` is still
  // unsaved.
  await saveAs(role('r1', 'one', 'three'), role('r2', 'one'))
  fireEvent.click(screen.getByRole('button', { name: /^r1/ }))
  // r1 now shows `one, two, three`, but its recorded ticks are still `one, two`. Were they not
  // recorded anew at the save, `three` would look unticked by the user afterwards.
  await saveAs(role('r1', 'one', 'three', 'two'), role('r2', 'one'))
  for (const key of ['one', 'two', 'three']) expect((await box(key)).checked).toBe(true)
})

test('ticks are saved although the newest role can’t be read, and end with the console', async () => {
  const requests = showRole({ permissions: ['one'] }, holderOf('roles.edit'))
  fireEvent.click(await box('two'))
  cleanup()
  render(<Tab me={holderOf('roles.edit')} />)
  expect((await box('two')).checked).toBe(false)
  fireEvent.click(await box('three'))
  // Placed after the first load and for one call only, so just the read within the save fails.
  vi.spyOn(iamApi, 'roles').mockRejectedValueOnce(new Error('HTTP 503'))
  fireEvent.click(screen.getByRole('button', { name: '저장' }))
  await waitFor(() => expect(requests).toContain('PATCH /roles/r1 {"permissions":["one","three"]}'))
})

test('what is ticked while a role is saved is still to be saved', async () => {
  const stored = { roles: [{ id: 'r1', slug: 'r1', name: 'r1', permissions: ['one'] }] }
  const requests = showRole({}, holderOf('roles.edit'), { 'GET /roles': stored })
  // Fetched before the save, so that the click on it can follow the save at once, with no wait
  // between them.
  const three = await box('three')
  fireEvent.click(await box('two'))
  fireEvent.click(screen.getByRole('button', { name: '저장' }))
  fireEvent.click(three)
  stored.roles = [{ id: 'r1', slug: 'r1', name: 'r1', permissions: ['one', 'two'] }]
  await waitFor(() => expect(requests).toContain('PATCH /roles/r1 {"permissions":["one","two"]}'))
  // The button is still there because `three` is unsaved, and enabled because the first save has
  // ended.
  await waitFor(() => expect(button('저장')).toHaveProperty('disabled', false))
  fireEvent.click(screen.getByRole('button', { name: '저장' }))
  await waitFor(() => expect(requests).toContain('PATCH /roles/r1 {"permissions":["one","two","three"]}'))
})
