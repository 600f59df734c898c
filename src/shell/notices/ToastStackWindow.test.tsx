import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { tellRoomAddress } from '~/foundation/window/room-mode'
import type { NotificationToast } from '~/platform/bridge/bridge'
import type { AppSettings } from '~/platform/bridge/records'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { ToastStackWindow } from './ToastStackWindow'

type Callback = (payload?: unknown) => void

/** The host brings its object before the page's script runs. */
const { callbacks, host, chime } = vi.hoisted(() => {
  // One callback is kept for each name, so a newly rendered window replaces that of the one
  // before.
  const callbacks: Record<string, Callback> = {}
  const subscribe = (name: string) => (callback: Callback) => {
    callbacks[name] = callback
    return () => undefined
  }
  const host = {
    ready: vi.fn(),
    resize: vi.fn(),
    activate: vi.fn(),
    closeAll: vi.fn(),
    onAdd: subscribe('add'),
    onDismissIds: subscribe('dropIds'),
  }
  // ToastStackWindow reads this global once, while it loads, so it has to be set in the hoisted
  // part, ahead of the imports.
  Reflect.set(globalThis, 'toast', host)
  return { callbacks, host, chime: vi.fn() }
})
vi.mock('./toast-chime', () => ({ toastChime: chime }))

/**
 * The asynchronous act lets the queued steps finish, among them reading the settings, before the
 * test looks at the cards.
 */
const tell = (name: string, payload?: unknown) => act(async () => callbacks[name]?.(payload))
const deliver = (id: string, fields: Partial<NotificationToast> = {}) =>
  tell('add', { id, title: '오수빈', body: `글 ${id}`, channel_slug: 'busan', ...fields })
let display_mode: AppSettings['display_mode']
/** The texts of the cards that are on screen. */
const cards = () => screen.queryAllByText(/^글/).map((body) => body.textContent)
/**
 * Takes the first match. As cards lie newest first, that is the newest one when several fit.
 */
const press = (name: string | RegExp) => fireEvent.click(screen.getAllByRole('button', { name })[0] as HTMLElement)

beforeEach(() => {
  vi.clearAllMocks()
  display_mode = 'personal'
  standInApi({ getSettings: async () => ({ display_mode }) })
  render(<ToastStackWindow />)
})
afterEach(cleanup)

test('a deck spreads into a list of five and a button for the rest, and folds when one is left', async () => {
  for (const id of ['1', '2', '3', '4', '5', '6', '7']) await deliver(id)
  expect(cards()).toEqual(['글 7'])
  press(/글 7/)
  expect(cards()).toHaveLength(5)
  press('+2개 더')
  expect(cards()).toHaveLength(7)
  await tell('dropIds', ['1', '2', '3', '4', '5', '6'])
  expect(cards()).toEqual(['글 7'])
  // A second card after the list has shrunk to one must make a deck again, which shows only the
  // newest. Had the list stayed spread, both texts would be there.
  await deliver('8')
  expect(cards()).toEqual(['글 8'])
})

test('a repeat joins its card in the same channel only, and every delivery with sound is heard', async () => {
  await deliver('1', { body: '글', sound: true })
  await deliver('2', { body: '글', sound: true })
  await deliver('2', { body: '글', sound: true })
  // The same title and text in another channel make a card of their own, so four deliveries give
  // two cards. The three with sound give three chimes, although two of them joined a card that was
  // there.
  await deliver('3', { body: '글', channel_slug: 'lunch' })
  press(/글/)
  expect(screen.getAllByText('×2')).toHaveLength(1)
  expect(cards()).toHaveLength(2)
  expect(chime).toHaveBeenCalledTimes(3)
})

test('a deleted message takes its card along, and one that stands for two goes with the second', async () => {
  await deliver('1', { body: '글' })
  await deliver('2', { body: '글' })
  const remove = (notification_id: string) =>
    act(async () => emit(api.onMessageDeleted, { type: 'message.deleted', notification_id, deleted_at: '' }))
  // The card stands for both messages, so losing one only takes its repeat mark away.
  await remove('1')
  expect([cards(), screen.queryByText('×2')]).toEqual([['글'], null])
  await remove('2')
  expect(cards()).toEqual([])
})

test('choosing a card tells the host, closing it does not; without cards the window needs no height', async () => {
  await deliver('1', { peer_tag: 'subin' })
  await deliver('2')
  press(/글 2/)
  // A name given as text has to match in full, so this finds the close button of the newest card
  // and not the one that closes all.
  press('닫기')
  expect(host.activate).not.toHaveBeenCalled()
  press(/글 1/)
  expect(host.activate).toHaveBeenCalledWith({ id: '1', channel_slug: 'busan', peer_tag: 'subin' })
  expect(host.resize).toHaveBeenLastCalledWith(0)
})

test('a screen for a whole room shows and sounds nothing, from the moment it is one', async () => {
  await deliver('1', { sound: true })
  display_mode = 'display'
  // The mode is read on delivery, so this notice is dropped without a sound, while the card from
  // before stays.
  await deliver('2', { sound: true })
  expect(cards()).toEqual(['글 1'])
  expect(chime).toHaveBeenCalledTimes(1)
  // Both callbacks run before the settings are read. The removal has to wait its turn behind the
  // arrival; otherwise it would find no card 3 yet, and that card would stay.
  await act(async () => {
    display_mode = 'personal'
    callbacks.add?.({ id: '3', title: '오수빈', body: '글 3', channel_slug: 'busan' })
    callbacks.dropIds?.(['1', '3'])
  })
  expect(cards()).toEqual([])
})

test('a main window that is a wall by its address alone keeps the cards away too, until it is opened without', async () => {
  for (const [address, shown] of [
    ['?display=1', []],
    ['?', ['글 ?']],
  ] as const) {
    history.replaceState(null, '', address)
    tellRoomAddress()
    // The address is put back before the delivery, so the result rests on what tellRoomAddress
    // took from it, not on the address at that moment.
    history.replaceState(null, '', '?')
    await deliver(address)
    expect(cards()).toEqual(shown)
  }
})
