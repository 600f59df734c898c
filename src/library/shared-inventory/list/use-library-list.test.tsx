import { act, renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { type LibraryListPage, readLibraryPage } from '~/platform/bridge/tool-records/library'
import { withNewItem } from './items'
import { type LibraryFilter, useLibraryList } from './use-library-list'

/** A cursor is whatever the host likes. */
const pageOf = (...ids: string[]) => readLibraryPage({ items: ids.map((id) => ({ id })), next_before: { after: ids.at(-1) } })

test("a late page does not join another scope's list", async () => {
  // Collects the resolver of each request in the order of asking, so a test can answer by number
  // and at the moment it chooses.
  const waiting: ((page: LibraryListPage) => void)[] = []
  standInApi({ inventory: { list: () => new Promise((answer) => waiting.push(answer)), onChanged: () => () => {} } })
  const answer = (request: number, ...ids: string[]) => act(async () => waiting[request]?.(pageOf(...ids)))
  const { result, rerender } = renderHook((filter: LibraryFilter) => useLibraryList(filter, vi.fn()), {
    initialProps: { scope: 'mine', kind: 'all' },
  })
  const listed = () => result.current.items.map(({ id }) => id)

  await answer(0, 'a')
  // Not awaited, because the promise cannot settle before the next line answers request 1.
  void result.current.loadMore()
  await answer(1, 'b')
  expect(listed()).toEqual(['a', 'b'])

  void result.current.loadMore()
  rerender({ scope: 'org', kind: 'all' })
  await answer(2, 'late')
  // Request 2 belonged to the old scope. Its answer must neither add items nor end the loading
  // state, which now belongs to request 3.
  expect(result.current.isLoading).toBe(true)
  await answer(3, 'public')
  expect(listed()).toEqual(['public'])
})

test("a failed first page shows none of another scope's items, and a search loads the pages to the end", async () => {
  const list = vi.fn()
  standInApi({ inventory: { list, onChanged: () => () => {} } })
  list.mockResolvedValueOnce(pageOf('a')).mockRejectedValueOnce(new Error('offline'))
  type Props = LibraryFilter & { isSearching?: boolean }
  const { result, rerender } = renderHook(({ isSearching, ...filter }: Props) => useLibraryList(filter, vi.fn(), isSearching), {
    initialProps: { scope: 'mine', kind: 'all' },
  })
  // An empty async act lets the first page settle before the items are read.
  await act(async () => {})
  expect(result.current.items).toHaveLength(1)
  await act(async () => rerender({ scope: 'org', kind: 'all' }))
  expect(result.current).toMatchObject({ items: [], error: 'offline', hasMore: false })

  list.mockResolvedValueOnce(pageOf('b')).mockResolvedValueOnce(pageOf('c'))
  // A null cursor marks the last page. Without it the search would go on asking for more.
  list.mockResolvedValueOnce(readLibraryPage({ items: [{ id: 'd' }], next_before: null }))
  await act(async () => rerender({ scope: 'shared', kind: 'all', isSearching: true }))
  // The three pages are fetched one after another, so the test waits until the last has arrived.
  await vi.waitFor(() => expect(result.current).toMatchObject({ items: [{ id: 'b' }, { id: 'c' }, { id: 'd' }], hasMore: false }))
})

test("colleagues' changes leave a search its pages and the user's own change, and are read after them", async () => {
  vi.useFakeTimers()
  const waiting: ((page: LibraryListPage) => void)[] = []
  standInApi({ inventory: { list: () => new Promise((answer) => waiting.push(answer)) } })
  const changeOfColleague = async () => {
    emit(api.inventory?.onChanged, undefined)
    // Moves the fake clock far enough for a delayed reread to start, if one is due.
    await act(() => vi.advanceTimersByTimeAsync(10_000))
  }
  const answer = (page: unknown) => act(async () => waiting.at(-1)?.(readLibraryPage(page)))
  const { result } = renderHook(() => useLibraryList({ scope: 'org', kind: 'all' }, vi.fn(), true))
  await answer({ items: [{ id: 'a' }], next_before: 'cursor' })
  await changeOfColleague()
  // The two requests are the first page and the search's second one. The change event has added
  // none, as the search is still loading.
  expect(waiting).toHaveLength(2)
  await answer({ items: [{ id: 'b' }] })
  expect(result.current.items).toMatchObject([{ id: 'a' }, { id: 'b' }])
  // With the last page in, the postponed reread goes out as the third request.
  expect(waiting).toHaveLength(3)

  // Made while that reread is under way, so its answer is older than the user's change and must
  // not bring a and b back.
  act(() => result.current.change(() => []))
  await answer({ items: [{ id: 'a' }, { id: 'b' }] })
  expect(result.current.items, 'asked for before the user deleted them').toEqual([])
  await act(() => vi.advanceTimersByTimeAsync(10_000))
  // A promise settles once, so c can appear only if a further request was sent after the outdated
  // one.
  await answer({ items: [{ id: 'c' }] })
  expect(result.current.items).toMatchObject([{ id: 'c' }])
  vi.useRealTimers()
})

test('after a broken connection the list has news, and is as long as it was', async () => {
  // Each id joins the number of the call and the place in its page, which shows from which request
  // an item came.
  const list = vi.fn(async ({ limit = 0 }: { limit?: number }) =>
    pageOf(...Array.from({ length: limit }, (_, n) => `${list.mock.calls.length}-${n}`)),
  )
  standInApi({ inventory: { list } })
  const { result } = renderHook(() => useLibraryList({ scope: 'org', kind: 'all' }, vi.fn()))
  await act(async () => {})
  await act(() => result.current.loadMore())
  const { length } = result.current.items
  await act(async () => emit(api.onWsReconnected, {}))
  expect([length, result.current.items.length]).toEqual([80, 80])
  // The id 3-0 is the first item of the third call: the list was read again from its start, not
  // kept or extended.
  expect(result.current.items[0]).toMatchObject({ id: '3-0' })
})

test('a new item that a change event has listed already is listed once', () => {
  const { items } = pageOf('new', 'old')
  // Adding "new" to a list that begins with it removes the old entry and puts it in front again,
  // so the list comes out equal.
  expect(items.slice(0, 1).reduce(withNewItem, items)).toEqual(items)
})
