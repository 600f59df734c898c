import { entryOf } from '~/foundation/store/entry-of'
import type { ReadCursors } from '~/foundation/store/state'
import type { MessageRecord } from '~/platform/bridge/records'

export interface Readers {
  readers: string[]
  nonReaders: string[]
}

/** Who has read the message and who has not, without its sender and those who joined after it. Nobody while the cursors are not known. */
export function readersOf({ sender, received_at }: Pick<MessageRecord, 'sender' | 'received_at'>, state: ReadCursors | undefined): Readers {
  const result: Readers = { readers: [], nonReaders: [] }
  for (const [tag, readUpTo] of Object.entries(state?.cursors ?? {})) {
    if (tag === sender?.id || (entryOf(state?.since, tag) ?? 0) > received_at) continue
    result[readUpTo >= received_at ? 'readers' : 'nonReaders'].push(tag)
  }
  return result
}
