import type { MessageSender, ReadMember } from '~/platform/bridge/records'
import { entryOf } from '../entry-of'
import type { AppState, ReadCursorActions, ReadCursors, Slice } from '../state'

/** Epoch milliseconds; 0 when absent or no valid time. */
const timeOf = (text: string | null | undefined): number => (text && Date.parse(text)) || 0

const personOf = (sender: MessageSender | null | undefined) => (sender?.type === 'user' ? sender.id : '')

type CursorMap = Record<string, ReadCursors>

/** The map with the answer's members. It may have been overtaken by news of someone who has read on. */
function withMembers(map: CursorMap, key: string, members: ReadMember[]): CursorMap {
  const known = entryOf(map, key)?.cursors ?? {}
  const cursorOf = ({ user_tag, last_read_at }: ReadMember) => Math.max(timeOf(last_read_at), entryOf(known, user_tag) ?? 0)
  const cursors = Object.fromEntries(members.map((member) => [member.user_tag, cursorOf(member)]))
  const since = Object.fromEntries(members.map((member) => [member.user_tag, timeOf(member.subscribed_at)]))
  return { ...map, [key]: { cursors, since, isLoaded: true } }
}

/** The map with one reader's cursor moved forward; the same map when the time is invalid or not later. */
function advance(map: CursorMap, key: string, userTag: string, time: number): CursorMap {
  const state = entryOf(map, key) ?? { cursors: {}, since: {} }
  if (!time || (entryOf(state.cursors, userTag) ?? 0) >= time) return map
  return { ...map, [key]: { ...state, cursors: { ...state.cursors, [userTag]: time }, since: { [userTag]: 0, ...state.since } } }
}

/** The map with somebody who has read nothing yet; the same map where they are known, or the others are not. */
function withReader(map: CursorMap, key: string, userTag: string, since: number): CursorMap {
  const state = entryOf(map, key)
  if (!state?.isLoaded || entryOf(state.cursors, userTag) !== undefined) return map
  return { ...map, [key]: { ...state, cursors: { ...state.cursors, [userTag]: 0 }, since: { ...state.since, [userTag]: since } } }
}

function withoutReader(map: CursorMap, key: string, userTag: string): CursorMap {
  const state = entryOf(map, key)
  if (!state) return map
  const cursors = Object.fromEntries(Object.entries(state.cursors).filter(([tag]) => tag !== userTag))
  return { ...map, [key]: { ...state, cursors } }
}

/** When the newest message that is known of a channel was written, by the server's clock: what is on its way has only this device's. */
export function newestTimeIn({ messages, activityByChannel }: Pick<AppState, 'messages' | 'activityByChannel'>, slug: string): number {
  const sent = messages.filter(({ channel_slug, pending, error }) => channel_slug === slug && !pending && !error)
  return Math.max(entryOf(activityByChannel, slug) ?? 0, ...sent.map(({ received_at }) => received_at))
}

export const readCursorActions: Slice<ReadCursorActions> = (set) => ({
  setChannelReadState: (slug, members) => set((state) => ({ readStateByChannel: withMembers(state.readStateByChannel, slug, members) })),

  applyChannelRead: (slug, userTag, lastReadAt) =>
    set((state) => ({ readStateByChannel: advance(state.readStateByChannel, slug, userTag, timeOf(lastReadAt)) })),

  addChannelReader: (slug, userTag) =>
    set((state) => ({ readStateByChannel: withReader(state.readStateByChannel, slug, userTag, newestTimeIn(state, slug) + 1) })),

  removeChannelReader: (slug, userTag) => set((state) => ({ readStateByChannel: withoutReader(state.readStateByChannel, slug, userTag) })),

  setThreadReadState: (parentId, members) =>
    set((state) => ({ readStateByThread: withMembers(state.readStateByThread, parentId, members) })),

  applyThreadRead: (parentId, userTag, lastReadAt) =>
    set((state) => ({ readStateByThread: advance(state.readStateByThread, parentId, userTag, timeOf(lastReadAt)) })),

  noteThreadReply: (parentId, { sender, received_at }) =>
    set((state) => {
      let map = state.readStateByThread
      if (!entryOf(map, parentId)?.isLoaded) return state
      const writer = personOf(state.messages.find(({ id }) => id === parentId)?.sender)
      if (writer) map = withReader(map, parentId, writer, 0)
      const replier = personOf(sender)
      if (replier) map = advance(map, parentId, replier, received_at)
      return { readStateByThread: map }
    }),

  applyDmRead: (peer, lastReadAt) =>
    set((state) => {
      const time = timeOf(lastReadAt)
      return time > (entryOf(state.dmReadByPeer, peer) ?? 0) ? { dmReadByPeer: { ...state.dmReadByPeer, [peer]: time } } : state
    }),
})
