import type { ReadMember } from '~/platform/bridge/records'
import { entryOf } from '../entry-of'
import type { ReadCursorActions, ReadCursors, Slice } from '../state'

/** Epoch milliseconds; 0 when absent or no valid time. */
const timeOf = (text: string | null | undefined): number => (text && Date.parse(text)) || 0

function cursorsOf(members: ReadMember[]): ReadCursors {
  return {
    cursors: Object.fromEntries(members.map((member) => [member.user_tag, timeOf(member.last_read_at)])),
    since: Object.fromEntries(members.map((member) => [member.user_tag, timeOf(member.subscribed_at)])),
  }
}

type CursorMap = Record<string, ReadCursors>

/** The map with one reader's cursor moved forward; the same map when the time is invalid or not later. */
function advance(map: CursorMap, key: string, userTag: string, lastReadAt: string): CursorMap {
  const time = timeOf(lastReadAt)
  const state = entryOf(map, key) ?? { cursors: {}, since: {} }
  if (!time || (entryOf(state.cursors, userTag) ?? 0) >= time) return map
  return { ...map, [key]: { cursors: { ...state.cursors, [userTag]: time }, since: { [userTag]: 0, ...state.since } } }
}

export const readCursorActions: Slice<ReadCursorActions> = (set) => ({
  setChannelReadState: (slug, members) =>
    set((state) => ({ readStateByChannel: { ...state.readStateByChannel, [slug]: cursorsOf(members) } })),

  applyChannelRead: (slug, userTag, lastReadAt) =>
    set((state) => ({ readStateByChannel: advance(state.readStateByChannel, slug, userTag, lastReadAt) })),

  setThreadReadState: (parentId, members) =>
    set((state) => ({ readStateByThread: { ...state.readStateByThread, [parentId]: cursorsOf(members) } })),

  applyThreadRead: (parentId, userTag, lastReadAt) =>
    set((state) => ({ readStateByThread: advance(state.readStateByThread, parentId, userTag, lastReadAt) })),

  setDmReadCursor: (peer, lastReadAt) => set((state) => ({ dmReadByPeer: { ...state.dmReadByPeer, [peer]: timeOf(lastReadAt) } })),

  applyDmRead: (peer, lastReadAt) =>
    set((state) => {
      const time = timeOf(lastReadAt)
      return time > (entryOf(state.dmReadByPeer, peer) ?? 0) ? { dmReadByPeer: { ...state.dmReadByPeer, [peer]: time } } : state
    }),
})
