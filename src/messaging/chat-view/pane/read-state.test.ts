import { beforeEach, expect, it, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { sampleMessage } from '~/foundation/store/testing/sample-message'
import { conversationOf } from '~/messaging/conversation/conversation'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { markConversationRead } from './read-state'

const markRead = vi.fn(async (_target: { id?: string }) => ({}))
const updateSubscription = vi.fn(async (_slug: string, _change: { last_read_at?: string }) => ({}))
const unread = () => useAppStore.getState().messages.flatMap((message) => (message.read ? [] : message.id))

beforeEach(() => {
  markRead.mockReset()
  standInApi({ markRead, updateSubscription, fetchMessages: async () => [] })
  const direct = { channel_slug: null, sender: { type: 'user', id: 'lee' } } as const
  const messages = [
    sampleMessage({ id: 'direct', ...direct }),
    sampleMessage({ id: 'second', ...direct }),
    sampleMessage({ id: 'reply', ...direct, reply_to_id: 'direct' }),
    sampleMessage({ id: 'channel' }),
  ]
  // Later sources win, so the initial state wipes what the last test left before the rows and the
  // user's own tag go in.
  Object.assign(useAppStore.getState(), useAppStore.getInitialState(), { messages, settings: { user_tag: 'han' } })
})

it('marks a direct conversation read, past a message that the host refuses', async () => {
  markRead.mockRejectedValueOnce(new Error('gone'))
  await markConversationRead(conversationOf('dm:lee'))
  // The refused first id does not end the loop. The reply gets no call of its own, yet is read in
  // the store afterwards.
  expect(markRead.mock.calls).toEqual([[{ id: 'direct' }], [{ id: 'second' }]])
  expect(unread()).toEqual(['channel'])
})

it('reads a channel up to its newest message, or leaves it unread where that fails', async () => {
  useAppStore.setState({ activityByChannel: { design: 5000 } })
  updateSubscription.mockRejectedValueOnce(new Error('offline'))
  await expect(markConversationRead(conversationOf('design'))).rejects.toThrow('offline')
  // The rejection comes before any row is turned read, so a failed channel can be tried again.
  expect(unread()).toContain('channel')
  await markConversationRead(conversationOf('design'))
  // 5000 ms is 00:00:05.000Z; the Z then becomes 999Z, which covers that whole millisecond.
  expect(updateSubscription).toHaveBeenLastCalledWith('design', { last_read_at: '1970-01-01T00:00:05.000999Z' })
  expect(unread()).not.toContain('channel')
})
