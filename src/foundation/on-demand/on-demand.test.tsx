/*
 * Exercises `onDemand` through its three kinds, view, dialog and piece, mostly with a shared
 * `load` mock that fails first and succeeds afterwards. Each test renders a component, lets the
 * failure settle, then triggers another attempt by an event, a press or a reopening. The call
 * counts matter as much as the text, since they show that places share a load and that nothing
 * loads needlessly.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { getToasts } from '../toast/toast'
import { loadAhead, onDemand } from './on-demand'
import { ScriptGoneError } from './prefetch-chunks'

const load = vi.fn<() => Promise<() => string>>()
/**
 * Inside an async `act`, so the reload that the event sets off has settled before the next
 * assertion.
 */
const fire = (event: string) => act(async () => void window.dispatchEvent(new Event(event)))

beforeEach(() => {
  load.mockReset().mockResolvedValue(() => '화면')
  // Takes precedence over the default above for one call: the first load rejects, the second gives
  // the view.
  load.mockRejectedValueOnce(new Error('404'))
  vi.spyOn(console, 'error').mockImplementation(() => {})
  // Also undoes the offline answer that the first test sets.
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(true)
})
afterEach(cleanup)

test('a view opened without a network comes when the network does', async () => {
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  const View = onDemand(load)
  await act(async () => void render(<View />))
  // The load has already failed here, but an offline view keeps its placeholder instead of showing
  // an error.
  expect(document.body.textContent).toBe('불러오는 중…')
  await fire('online')
  expect(document.body.textContent).toBe('화면')
})

test('a view that the server does not give can be tried again, and is there at once from then on', async () => {
  const View = onDemand(load)
  render(<View />)
  fireEvent.click(await screen.findByRole('button', { name: '다시 시도' }))
  await screen.findByText('화면')
  // No waiting: a later mount reads the loaded component in its first render.
  expect(render(<View />).container.textContent).toBe('화면')
})

test('what was loaded ahead is there at once, and a failure ahead costs nothing', async () => {
  const View = onDemand(load)
  // Two rounds, as the first uses up the rejection; the render below must not add a third call.
  for (const _ of ['refused', 'loaded']) await act(async () => loadAhead(View))
  expect(render(<View />).container.textContent).toBe('화면')
  expect(load).toHaveBeenCalledTimes(2)
})

test('a dialog loads only when opened; without its code it says so and closes, and the next opening loads again', async () => {
  const Dialog = onDemand<{ open: boolean; onClose(): void }>(load, 'dialog')
  const onClose = vi.fn()
  const { rerender } = render(<Dialog open={false} onClose={onClose} />)
  const show = (open: boolean) => act(async () => rerender(<Dialog open={open} onClose={onClose} />))
  expect(load).not.toHaveBeenCalled()
  await show(true)
  expect(onClose).toHaveBeenCalledOnce()
  expect(getToasts().at(-1)?.message).toContain('화면을 불러오지 못했습니다')
  // The mocked `onClose` leaves `open` true, so it has to turn false before a new opening can
  // start a load.
  await show(false)
  await show(true)
  expect(document.body.textContent).toBe('화면')
})

test('after a deploy a view tries once more, and then loads the page anew', async () => {
  const reload = vi.spyOn(location, 'reload').mockImplementation(() => {})
  load.mockReset().mockRejectedValue(new ScriptGoneError())
  const View = onDemand(load)
  await act(async () => void render(<View />))
  expect(document.body.textContent).toContain('새 버전이 나왔을 수 있습니다.')
  await fire('focus')
  // Returning to the window loads again, but only a press on retry may reload the page.
  expect(reload).not.toHaveBeenCalled()
  fireEvent.click(await screen.findByRole('button', { name: '다시 시도' }))
  await vi.waitFor(() => expect(reload).toHaveBeenCalledOnce())
  // First render, focus and press make three; the press and the rerender it causes share one load.
  expect(load).toHaveBeenCalledTimes(3)
})

test('after a deploy the notice of a dialog offers to load the page anew', async () => {
  const reload = vi.spyOn(location, 'reload').mockImplementation(() => {})
  // The spy may still hold the call from the test before.
  reload.mockClear()
  load.mockReset().mockRejectedValue(new ScriptGoneError())
  const Dialog = onDemand<{ onClose(): void }>(load, 'dialog')
  // Without an `open` prop a dialog counts as open and loads on mount.
  await act(async () => void render(<Dialog onClose={() => {}} />))
  const notice = getToasts().at(-1)
  expect(notice?.message).toContain('새 버전이 나왔을 수 있습니다.')
  notice?.action?.onClick()
  expect(reload).toHaveBeenCalledOnce()
})

test('pieces share one load, stay away without their code, and come when the user returns', async () => {
  const Piece = onDemand(load, 'piece')
  await act(async () => void render([<Piece key="a" />, <Piece key="b" />]))
  expect(document.body.textContent).toBe('')
  await fire('focus')
  expect(document.body.textContent).toBe('화면화면')
  // One failed load and one successful one, each shared by both pieces.
  expect(load).toHaveBeenCalledTimes(2)
})

test('a piece that fails to render costs only itself', async () => {
  const broken = vi.fn((): string => {
    throw new Error('malformed')
  })
  const Piece = onDemand(async () => broken, 'piece')
  await act(async () => {
    render(
      <p>
        옆자리
        <Piece />
      </p>,
    )
  })
  // Proves that the piece did render and throw; otherwise the surviving neighbour would show
  // nothing.
  expect(broken).toHaveBeenCalled()
  expect(screen.getByText('옆자리')).toBeDefined()
})
