/*
 * Tests the pick store against a fake bridge, mostly on what happens when answers fail, come late
 * or come in an awkward order. `list` serves both the main list and the popular picks, so its
 * queued answers are used up in the order in which the store asks. Several tests hold an answer
 * back by keeping its `resolve`, act meanwhile, and then let it go.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { mustRead } from '~/platform/bridge/json-fields'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { readRestPick } from '~/platform/bridge/tool-records/rest-picks'
import { createPickStore, newestPick, type PickChoice, type PickStore } from './pick-store'

const all: PickChoice = { category: 'all', sort: 'new', search: '' }
const list = vi.fn()
/**
 * The id doubles as the title, so picks can be told apart by a single letter.
 */
const pick = (id: string, like_count = 0) => mustRead(readRestPick, { pick_id: id, category: 'place', title: id, like_count })
/**
 * Each letter is one pick: `page('bc')` holds `b` and `c`, and there is more only when a cursor is
 * given.
 */
const page = (ids: string, next_cursor: string | null = null) => ({
  items: [...ids].map((id) => pick(id)),
  has_more: next_cursor !== null,
  next_cursor,
})
const listed = (store: PickStore) =>
  store
    .getState()
    .items?.map(({ pick_id }) => pick_id)
    .join('')

/**
 * The same answer is queued twice because an unfiltered first page asks for the list and for the
 * popular picks. Afterwards the list is `ab`, but only `a` is popular, since `b` has no likes.
 */
async function loadedStore() {
  const first = { items: [pick('a', 2), pick('b')], has_more: true, next_cursor: 'next', counts: { total: 5, food: 2, place: 3 } }
  list.mockResolvedValueOnce(first).mockResolvedValueOnce(first)
  const store = createPickStore()
  await store.loadFirstPage(all)
  return store
}

beforeEach(() => {
  // Also drops queued answers, so one test's leftovers do not reach the next.
  list.mockReset()
  standInApi({ restPicks: { list, like: () => Promise.reject(new Error('offline')), remove: async () => ({}) } })
})

test('next pages come one at a time, again after a failure, and repeat no pick', async () => {
  const store = await loadedStore()
  list.mockRejectedValueOnce(new Error('offline')).mockResolvedValueOnce(page('bc'))
  // The second call finds `isLoadingMore` set and returns without asking, so the refusal is the
  // only answer used up here. The list and its cursor stay as they were, and the next call tries
  // the same page again.
  await Promise.all([store.loadNextPage(), store.loadNextPage()])
  expect(listed(store)).toBe('ab')
  await store.loadNextPage()
  // The page brought `b` and `c`; `b` was listed already and is left out.
  expect(listed(store)).toBe('abc')
  expect(list).toHaveBeenLastCalledWith({ sort: 'new', limit: 24, before: 'next' })
})

test('a next page that a new filter has overtaken is dropped', async () => {
  const store = await loadedStore()
  let answer = (_page: object) => {}
  list.mockReturnValueOnce(new Promise((resolve) => (answer = resolve))).mockResolvedValueOnce(page('x'))
  const next = store.loadNextPage()
  // A filtered list asks for no popular picks, so the one queued answer is enough.
  await store.loadFirstPage({ ...all, category: 'food' })
  // This answer comes after the new list, and neither its pick nor its cursor may be taken over.
  answer(page('c', 'further'))
  await next
  expect(listed(store)).toBe('x')
  expect(store.getState()).toMatchObject({ cursor: null, isLoadingMore: false })
})

test('a like shows everywhere at once, and is taken back everywhere when it fails', async () => {
  const store = await loadedStore()
  const likes = () => {
    const { items = [], popular, opened } = store.getState()
    return [items[0], ...popular, opened].map((shown) => shown?.like_count)
  }
  // The detail has to be open, or there would be no third place to look at.
  store.open(pick('a', 2))
  const liking = store.toggleLike(pick('a', 2))
  // Checked before the `await`: the like shows before the server has answered, and the refusal
  // then brings 3 back to 2.
  expect(likes()).toEqual([3, 3, 3])
  await liking
  expect(likes()).toEqual([2, 2, 2])
})

test('a like that is taken back before its answer stays taken back', async () => {
  const store = await loadedStore()
  const answers: ((answer: { liked: boolean; like_count: number }) => void)[] = []
  const like = vi.fn(() => new Promise<{ liked: boolean; like_count: number }>((resolve) => answers.push(resolve)))
  standInApi({ restPicks: { like } })
  const shown = () => store.getState().items?.[0]
  const liking = store.toggleLike(pick('a', 2))
  // Passes the pick as it looks after the first press, so the count goes from 3 back to 2.
  const undoing = store.toggleLike({ ...pick('a', 3), my_like: true })
  // Requests go in turn, so the second is not sent until the first has its answer.
  await vi.waitFor(() => expect(like).toHaveBeenCalledOnce())
  answers[0]?.({ liked: true, like_count: 3 })
  await liking
  // The first answer says liked with 3, but a later press exists by now, so that answer is not
  // shown.
  expect(shown()).toMatchObject({ my_like: false, like_count: 2 })
  await vi.waitFor(() => expect(like).toHaveBeenCalledTimes(2))
  answers[1]?.({ liked: false, like_count: 2 })
  await undoing
  expect(shown()).toMatchObject({ my_like: false, like_count: 2 })
})

test('a list that was asked for before a like does not take it back', async () => {
  const store = await loadedStore()
  standInApi({ restPicks: { list, like: async () => ({ liked: true, like_count: 3 }) } })
  let answer = (_page: object) => {}
  const liked = { items: [{ ...pick('a', 3), my_like: true }] }
  list.mockReturnValueOnce(new Promise((resolve) => (answer = resolve))).mockResolvedValue(liked)
  const loading = store.loadFirstPage({ ...all, sort: 'top' })
  await store.toggleLike(pick('a', 2))
  // The old answer still has 2 likes. As the like has changed a pick since the request, the store
  // drops this answer and asks again, which gives 3.
  answer({ items: [pick('a', 2)] })
  await loading
  expect(store.getState()).toMatchObject({ items: liked.items, popular: liked.items })
})

test('only deleted and new picks change the counts', async () => {
  const store = await loadedStore()
  await store.remove(pick('a'))
  // Removing `a`, a place, takes one from the total (5 to 4) and one from the places (3 to 2).
  expect(store.getState()).toMatchObject({ popular: [], counts: { total: 4, food: 2, place: 2 } })
  store.takeSaved(pick('b'), false)
  store.takeSaved(pick('p'), false)
  store.takeSaved({ ...pick('n'), category: 'food' }, true)
  // `b` was listed and keeps its place. `p` and then `n` were not, and each was put in front.
  expect(listed(store)).toBe('npb')
  // `p` was saved as an edit and is not counted; `n` is new and adds one to the total and one to
  // food.
  expect(store.getState().counts).toEqual({ total: 5, food: 3, place: 2 })
})

test.each([
  ['the list shows it', async () => ({ items: [pick('ab'), pick('a', 2)] }), 2],
  ['the list does not show it', async () => page('b'), 0],
  ['the list is refused', () => Promise.reject(new Error('offline')), 0],
])('an edit is laid over the newest pick, or else over the one known here: %s', async (_, answer, likes) => {
  list.mockImplementationOnce(answer)
  expect(await newestPick(pick('a'))).toEqual(pick('a', likes))
})
