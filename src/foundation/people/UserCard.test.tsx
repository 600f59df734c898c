import { act, fireEvent, render, screen } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { getToasts } from '~/foundation/toast/toast'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { setAliasOwner } from './aliases'
import { placeUserCard } from './card-position'
import { cachedPeerName } from './peer-names'
import { UserCard } from './UserCard'

const openWindow = vi.fn()

beforeEach(async () => {
  localStorage.clear()
  standInApi({
    getSettings: async () => ({ user_tag: 'me' }),
    voiceCall: { openWindow },
  })
  useAppStore.setState(useAppStore.getInitialState())
  useAppStore.getState().setSettings(await api.getSettings())
  // Needed before a rename: without an owner `setUserAlias` returns and saves nothing.
  setAliasOwner('me')
  useAppStore.getState().mergeProfiles([{ user_tag: 'lee', display_name: '이도윤', email: null, avatar_url: null, departed: true }])
})

function open(tag: string) {
  render(<UserCard />)
  act(() => useAppStore.getState().openUserCard(tag, { left: 10, top: 10, width: 36, height: 36 }))
}
const card = () => screen.queryByRole('dialog')
const click = (name: string) => fireEvent.click(screen.getByRole('button', { name }))
/**
 * Goes to the focused element, so Enter reaches the name field, which focuses itself.
 */
const press = (key: string) => fireEvent.keyDown(document.activeElement ?? document.body, { key })

function rename(name: string) {
  click('이름 바꾸기')
  fireEvent.change(screen.getByRole('textbox'), { target: { value: name } })
  press('Enter')
}

test('gives a person a name of my own, and takes it back', () => {
  open('lee')
  // The first 도윤 is the avatar's initials, the last two syllables of 이도윤.
  expect(card()?.textContent).toBe('도윤이도윤퇴사lee메시지통화')
  rename(' 도윤 선배 ')
  expect(card()?.textContent).toContain('도윤 선배퇴사원래 이름 · 이도윤')
  // Blank text is trimmed to nothing, which removes the alias, so the profile's name is back.
  rename('  ')
  expect(card()?.textContent).toContain('이도윤퇴사lee')
  rename('도윤')
  click('별칭 지우기')
  expect(useAppStore.getState().aliases).toEqual({})
})

test('Escape ends the renaming first, and then closes the card', () => {
  open('lee')
  click('이름 바꾸기')
  press('Escape')
  expect([screen.queryByRole('textbox'), card() !== null]).toEqual([null, true])
  press('Escape')
  expect(card()).toBeNull()
})

test('a press elsewhere closes it, one inside does not', () => {
  open('lee')
  const pressOn = (element: Element) => {
    fireEvent.pointerDown(element)
    fireEvent.mouseDown(element)
  }
  pressOn(screen.getByText('이도윤'))
  expect(card()).not.toBeNull()
  pressOn(document.body)
  expect(card()).toBeNull()
})

test('writes to and calls the person, and closes without waiting', async () => {
  // Makes the call fail, to show that the card closes all the same.
  openWindow.mockRejectedValue(new Error('no calls here'))
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  open('lee')
  click('메시지')
  expect([useAppStore.getState().dmPanelPeer, cachedPeerName('lee'), card()]).toEqual(['lee', '이도윤', null])
  act(() => useAppStore.getState().openUserCard('lee', { left: 10, top: 10, width: 36, height: 36 }))
  click('통화하기')
  expect(card()).toBeNull()
  await vi.waitFor(() =>
    expect(openWindow.mock.lastCall?.[0]).toMatchObject({ role: 'host', invitees: ['lee'], invitee_names: ['이도윤'] }),
  )
  // Both failure messages contain this word, so the check holds for the web build and the desktop
  // one.
  await vi.waitFor(() => expect(getToasts().at(-1)?.message).toContain('통화'))
})

test('my own card offers nothing to do', () => {
  open('me')
  expect(screen.queryAllByRole('button')).toEqual([])
})

test.each([
  ['right of what was clicked', { left: 100, top: 50 }, { left: 144, top: 50 }],
  ['left of it at the right edge', { left: 800, top: 50 }, { left: 560, top: 50 }],
  ['higher at the lower edge', { left: 100, top: 700 }, { left: 144, top: 592 }],
  ['never above the window', { left: 100, top: -30 }, { left: 144, top: 8 }],
])('the card stands %s', (_, corner, position) => {
  // At left 100 the card goes to 100 + 36 + 8 = 144. At 800 it would start at 844 and end at 1076,
  // past the limit of 992, so it goes to 800 - 232 - 8 = 560. The lowest top is 800 - 200 - 8 =
  // 592.
  expect(placeUserCard({ ...corner, width: 36, height: 36 }, { width: 1000, height: 800 })).toEqual(position)
})

test('the card stays inside a narrow window', () => {
  // Neither side has room: 144 + 232 passes 312, and 100 - 232 - 8 is -140, which is raised to the
  // gap of 8.
  expect(placeUserCard({ left: 100, top: 50, width: 36, height: 36 }, { width: 320, height: 800 }).left).toBe(8)
})
