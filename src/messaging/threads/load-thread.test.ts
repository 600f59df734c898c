import { beforeEach, expect, it, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { createTemporaryMessage } from '~/messaging/sending/temporary-message'
import type { ThreadReplyRecord } from '~/platform/bridge/namespaces/threads'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { loadThread } from './load-thread'

const listed = (id: string): ThreadReplyRecord => {
  const sender = { type: 'user' as const, id: 'lee' }
  return { id, channel_slug: 'design', sender, title: null, body: id, priority: 'normal', created_at: '2026-03-12T01:00:00Z' }
}
/**
 * A reply as the store holds it; pending marks one that is still being sent, which a load must not
 * drop.
 */
const held = (id: string, pending = false) => createTemporaryMessage({ id, body: id, pending, reply_to_id: 'p1' }, null)

const replies = vi.fn<(parentId: string) => Promise<{ parent_id?: string; replies: ThreadReplyRecord[] }>>()
/**
 * Undefined when nothing was ever stored for p1, which is not the same as an empty list.
 */
const ids = () => useAppStore.getState().threadReplies.p1?.map(({ id }) => id)

beforeEach(() => {
  replies.mockReset().mockResolvedValue({ replies: [listed('r1'), listed('r2')] })
  standInApi({ threads: { replies } })
  useAppStore.setState({ threadReplies: {}, threadOpen: 'p1' })
})

// The page is shorter than 100, so it replaces the list from its top. "gone" was held before and
// is not listed, so it falls out; tmp_1 stays as pending, r3 because it came during the request,
// and r2 appears once since the server lists it.
it('keeps what arrives or is being sent while the replies load, and drops what the server no longer has', async () => {
  useAppStore.setState({ threadReplies: { p1: [held('gone'), held('r1'), held('tmp_1', true)] } })
  replies.mockImplementation(async () => {
    for (const id of ['r2', 'r3']) useAppStore.getState().appendThreadReply('p1', held(id))
    return { replies: [listed('r1'), listed('r2')] }
  })
  await loadThread('p1', new AbortController().signal)
  expect(ids()).toEqual(['r1', 'r2', 'tmp_1', 'r3'])
})

// A full page starts at r0. Held as e1, r0 the two join at index 1, so e1 stays above. Held as e1,
// e2 there is no joint: replies may be missing between, so both go and the list starts with r0,
// r1.
it('keeps the earlier pages of a long thread above the newest one, unless that leaves a gap', async () => {
  const page = Array.from({ length: 100 }, (_, n) => listed(`r${n}`))
  replies.mockResolvedValue({ replies: page })
  for (const [earlier, kept] of [
    [
      [held('e1'), held('r0')],
      ['e1', 'r0'],
    ],
    [
      [held('e1'), held('e2')],
      ['r0', 'r1'],
    ],
  ] as const) {
    useAppStore.setState({ threadReplies: { p1: [...earlier] } })
    await loadThread('p1', new AbortController().signal)
    expect(ids()?.slice(0, 2)).toEqual(kept)
  }
})

// The abort falls inside the request, before its answer is used. The answer names p2 as well, so
// this covers both ways to change the store: writing replies and opening another thread.
it('changes nothing once another thread was opened or the panel was closed', async () => {
  const run = new AbortController()
  replies.mockImplementation(async () => {
    run.abort()
    return { parent_id: 'p2', replies: [listed('r1')] }
  })
  await loadThread('p1', run.signal)
  expect([ids(), useAppStore.getState().threadOpen]).toEqual([undefined, 'p1'])
})

it('goes on to the thread that a reply belongs to', async () => {
  replies.mockResolvedValue({ parent_id: 'p2', replies: [listed('r1')] })
  await loadThread('r1', new AbortController().signal)
  expect(useAppStore.getState().threadOpen).toBe('p2')
})

// A missing thread counts as one without replies and clears what was held. Any other failure
// rejects and leaves r1 in place.
it.each([
  ['HTTP 404', 'empty'],
  ['Parent not found', 'empty'],
  ['HTTP 500', 'failed'],
])('takes "%s" for a thread that is %s', async (text, outcome) => {
  useAppStore.setState({ threadReplies: { p1: [held('r1')] } })
  replies.mockRejectedValue(new Error(text))
  const loading = loadThread('p1', new AbortController().signal)
  if (outcome === 'failed') await expect(loading).rejects.toThrow(text)
  else await loading
  expect(ids()).toEqual(outcome === 'failed' ? ['r1'] : [])
})
