// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, renderHook, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { Loaded } from './Loaded'
import { type LoadOptions, useLoad } from './use-load'

afterEach(cleanup)

/**
 * Requests settle only when a test says so, in whatever order it picks. The index is the order in
 * which they were asked for, from zero; an index never asked for settles nothing.
 */
function slowServer() {
  const requests: { resolve(text: string): void; reject(failure: Error): void }[] = []
  return {
    requests,
    fetch: () => new Promise<string>((resolve, reject) => requests.push({ resolve, reject })),
    answer: (index: number, text: string) => act(async () => requests[index]?.resolve(text)),
    fail: (index: number) => act(async () => requests[index]?.reject(new Error('down'))),
  }
}

/**
 * Each render builds a new key object, so these tests also rely on keys being compared as JSON:
 * only another `id` loads again.
 */
function loading(options?: LoadOptions<string>) {
  const server = slowServer()
  const view = renderHook((id: string | null) => useLoad(id && { id }, server.fetch, options), { initialProps: 'a' as string | null })
  return { ...server, ...view }
}

// Requests 0, 1 and 2 belong to a, b and c, and the latest is answered first. One mock hears both
// callbacks, so its single call with C also rules out a reported failure of b.
test('an answer or failure for an earlier key, or after the view has gone, counts for nothing', async () => {
  const heard = vi.fn()
  const { result, rerender, unmount, answer, fail } = loading({ onLoaded: heard, onFailure: heard })
  rerender('b')
  rerender('c')
  await answer(2, 'C')
  await answer(0, 'A')
  await fail(1)
  expect(result.current).toMatchObject({ data: 'C', error: undefined, isLoading: false })
  // `void` keeps `act` from waiting for request 3, which is still open when the view goes.
  act(() => void result.current.reload())
  unmount()
  await answer(3, 'late')
  expect(heard.mock.calls).toEqual([['C']])
})

test.each([
  [false, undefined],
  [true, 'A'],
])('with keepPrevious %s a new key shows %s until its answer, and null asks nothing', async (keepPrevious, data) => {
  const { result, rerender, answer, requests } = loading({ keepPrevious })
  await answer(0, 'A')
  // The same key again asks nothing, so the two requests counted at the end are those of a and b;
  // b is never answered.
  rerender('a')
  rerender('b')
  expect(result.current).toMatchObject({ data, isLoading: true })
  rerender(null)
  await act(() => result.current.reload())
  expect(result.current).toMatchObject({ data, isLoading: false })
  expect(requests).toHaveLength(2)
})

// Request 0 is the first load, and the hundred refreshes during it become request 1 and a trailing
// request 2. The warning is muted because a silent failure is logged.
test('a burst of refreshes waits for the load under way and causes one request and one trailing, whose failure is silent', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => undefined)
  const { result, answer, fail, requests } = loading()
  for (let count = 0; count < 100; count++) void result.current.refresh()
  await answer(0, 'first')
  expect(result.current).toMatchObject({ data: 'first', isLoading: false })
  expect(requests).toHaveLength(2)
  await answer(1, 'second')
  await fail(2)
  expect(result.current).toMatchObject({ data: 'second', error: undefined })
  expect(requests).toHaveLength(3)
})

// Request 1 was asked for before the edit, so its "old" is dropped and request 2 follows without
// showing as loading.
test('an answer asked for before a change does not undo it, and is asked for again', async () => {
  const { result, answer } = loading()
  await answer(0, 'old')
  act(() => void result.current.reload())
  act(() => result.current.update((text) => `${text}, edited`))
  await answer(1, 'old')
  expect(result.current).toMatchObject({ data: 'old, edited', isLoading: false })
  await answer(2, 'new')
  expect(result.current.data).toBe('new')
})

test('a save that ends after the key has changed does not land in the data of the new key', async () => {
  const { result, rerender, answer } = loading()
  // Taken before the key changes: this `setData` belongs to the render of a, and compares that key
  // with the one now open.
  const { setData } = result.current
  rerender('b')
  await answer(1, 'B')
  act(() => setData('A, saved'))
  expect(result.current.data).toBe('B')
})

test('Loaded offers a retry in place of the data, and above it once there is some', async () => {
  const { fetch, answer, fail } = slowServer()
  function View() {
    const load = useLoad('text', fetch)
    return <Loaded load={load}>{(text) => <input type="button" value={text} onClick={load.reload} />}</Loaded>
  }
  render(<View />)
  await fail(0)
  fireEvent.click(screen.getByText('다시 시도'))
  // The queries throw when they find nothing, so a bare call is a check too.
  screen.getByRole('status')
  await answer(1, 'content')
  fireEvent.click(screen.getByDisplayValue('content'))
  await fail(2)
  expect(screen.getByRole('alert').textContent).toContain('down')
  screen.getByDisplayValue('content')
})
