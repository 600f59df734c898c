/*
 * Runs the pairing dialog against a faked platform, in which each device request stays open until
 * a test settles it. A test renders the dialog with `open`, answers or rejects an entry of
 * `requests`, then calls `pass` so that promises and timers move on before it looks at the screen
 * or the handlers.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { createDevice } from '../testing/silent-printer'
import { PairPrinterDialog } from './PairPrinterDialog'

/** The platform's open request, and how it ends. */
let requests: { options: RequestDeviceOptions; resolve(device: unknown): void; reject(failure: Error): void }[] = []
/**
 * The error name matters: `isCancellation` tells a closed request by `NotFoundError`.
 */
const cancelled = () => new DOMException('User cancelled the chooser.', 'NotFoundError')

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'log').mockImplementation(() => undefined)
  requests = []
  const requestDevice = (options: RequestDeviceOptions) =>
    new Promise((resolve, reject) => void requests.push({ options, resolve, reject }))
  // Configurable, because the property is defined anew before each test.
  Object.defineProperty(navigator, 'bluetooth', { value: { requestDevice }, configurable: true })
  // Cancelling rejects the newest request, which lets the search waiting behind it begin.
  standInApi({ bluetooth: { selectDevice: vi.fn(async () => undefined), cancel: async () => requests.at(-1)?.reject(cancelled()) } })
})

/**
 * With 0 it moves no clock but still lets due timers and settled promises run, inside `act` so
 * that React renders the outcome.
 */
const pass = (ms = 0) => act(() => vi.advanceTimersByTimeAsync(ms))

async function open(showAll = false) {
  const handlers = { onShowAll: vi.fn(), onClose: vi.fn(), onPaired: vi.fn() }
  const dialog = (all: boolean) => <PairPrinterDialog showAll={all} {...handlers} />
  const { rerender, unmount } = render(dialog(showAll))
  await pass()
  return { ...handlers, unmount, showAll: () => rerender(dialog(true)) }
}

test('a printer that tells only its type is stored with what that type is', async () => {
  const { onPaired } = await open()
  act(() => emit(api.bluetooth.onDevices, [{ deviceId: 'x', deviceName: '' }]))
  fireEvent.click(screen.getByRole('button', { name: /이름 없음/ }))
  expect(api.bluetooth.selectDevice).toHaveBeenCalledWith('x')
  // Only requests whose first data byte is 8 are answered. The device name is empty, so the model
  // has to come from that answer.
  requests[0]?.resolve(createDevice(({ data }) => (data[0] === 8 ? [1] : undefined), ''))
  // Long enough for the unanswered questions to be given up, which leaves `serial` undefined.
  await pass(30_000)
  expect(onPaired).toHaveBeenCalledOnce()
  expect(onPaired.mock.calls[0]?.[0]).toMatchObject({ name: 'B1', model: 'B1', serial: undefined, label_width_mm: 50, label_height_mm: 30 })
})

test('showing all devices begins a new search, and the end of the old one is no cancellation', async () => {
  const { onClose, showAll } = await open()
  showAll()
  await pass()
  expect(requests.map(({ options }) => 'acceptAllDevices' in options)).toEqual([false, true])
  expect(onClose).not.toHaveBeenCalled()
  requests[1]?.reject(cancelled())
  await pass()
  expect(onClose).toHaveBeenCalledOnce()
})

test('a device that is no printer says so and is let go, and a new try searches again', async () => {
  const { onClose } = await open()
  const headphones = createDevice(() => undefined, 'Buds')
  const forget = vi.fn(async () => undefined)
  Object.assign(headphones, { forget })
  // The same error name as a cancellation, but from connecting: the dialog has to show it and stay
  // open.
  headphones.gatt.getPrimaryService = () => Promise.reject(new DOMException('No Services matching UUID found.', 'NotFoundError'))
  requests[0]?.resolve(headphones)
  await pass(400)
  expect(screen.getByRole('alert').textContent).toContain('No Services matching')
  expect(headphones.gatt.connected).toBe(false)
  expect(forget).toHaveBeenCalledOnce()
  expect(onClose).not.toHaveBeenCalled()
  fireEvent.click(screen.getByRole('button', { name: '다시 시도' }))
  await pass()
  expect(requests).toHaveLength(2)
})
