import type { ReadMember } from '~/platform/bridge/records'
import { entryOf } from '../entry-of'
import type { ReadCursorActions, ReadCursors, Slice } from '../state'

/** Epoch milliseconds; 0 when absent or no valid time. */
const timeOf = (text: string | null | undefined): number => (text && Date.parse(text)) || 0

type CursorMap = Record<string, ReadCursors>

/** The map with the answer's members. It may have been overtaken by news of someone who has read on. */
function withMembers(map: CursorMap, key: string, members: ReadMember[]): CursorMap {
  const known = entryOf(map, key)?.cursors ?? {}
  const cursorOf = ({ user_tag, last_read_at }: ReadMember) => Math.max(timeOf(last_read_at), entryOf(known, user_tag) ?? 0)
  const cursors = Object.fromEntries(members.map((member) => [member.user_tag, cursorOf(member)]))
  const since = Object.fromEntries(members.map((member) => [member.user_tag, timeOf(member.subscribed_at)]))
  return { ...map, [key]: { cursors, since } }
}

/** The map with one reader's cursor moved forward; the same map when the time is invalid or not later. */
function advance(map: CursorMap, key: string, userTag: string, lastReadAt: string): CursorMap {
  const time = timeOf(lastReadAt)
  const state = entryOf(map, key) ?? { cursors: {}, since: {} }
  if (!time || (entryOf(state.cursors, userTag) ?? 0) >= time) return map
  return { ...map, [key]: { cursors: { ...state.cursors, [userTag]: time }, since: { [userTag]: 0, ...state.since } } }
}

export const readCursorActions: Slice<ReadCursorActions> = (set) => ({
  setChannelReadState: (slug, members) => set((state) => ({ readStateByChannel: withMembers(state.readStateByChannel, slug, members) })),

  applyChannelRead: (slug, userTag, lastReadAt) =>
    set((state) => ({ readStateByChannel: advance(state.readStateByChannel, slug, userTag, lastReadAt) })),

  setThreadReadState: (parentId, members) =>
    set((state) => ({ readStateByThread: withMembers(state.readStateByThread, parentId, members) })),

  applyThreadRead: (parentId, userTag, lastReadAt) =>
    set((state) => ({ readStateByThread: advance(state.readStateByThread, parentId, userTag, lastReadAt) })),

  applyDmRead: (peer, lastReadAt) =>
    set((state) => {
      const time = timeOf(lastReadAt)
      return time > (entryOf(state.dmReadByPeer, peer) ?? 0) ? { dmReadByPeer: { ...state.dmReadByPeer, [peer]: time } } : state
    }),
})
