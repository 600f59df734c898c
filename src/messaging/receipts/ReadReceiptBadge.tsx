/*
 * Shows how many people have yet to read a message. A direct message compares the one peer's read
 * time and gives a plain 1; channels and threads count through readersOf and give a button that
 * opens the list of names. The scope decides only where the cursors come from, so the member
 * components work from a cursorsIn function and need not know about scopes. The chip and the open
 * list each read the store themselves, so both follow new reads.
 */
import { useState } from 'react'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { onDemand } from '~/foundation/on-demand/on-demand'
import { entryOf } from '~/foundation/store/entry-of'
import type { AppState, ReadCursors } from '~/foundation/store/state'
import { watchFields } from '~/foundation/store/watched-fields'
import type { MessageRecord } from '~/platform/bridge/records'
import { readersOf } from './readers'

/**
 * Loaded through a dynamic import, so the popover's code is not part of what the badge itself
 * needs.
 */
const ReadReceiptPopover = onDemand(async () => (await import('./ReadReceiptPopover')).ReadReceiptPopover, 'dialog')

export interface ReadReceiptBadgeProps {
  message: MessageRecord
  scope?: 'channel' | 'thread' | 'dm'
  /** With scope "thread". */
  parentId?: string
  /** With scope "dm". */
  peer?: string
}

/** How many people have not read the message yet. Goes away once all of them have. */
export function ReadReceiptBadge({ message, scope = 'channel', parentId = '', peer = '' }: ReadReceiptBadgeProps) {
  if (scope === 'dm') return <DirectReceipt message={message} peer={peer} />
  const slug = message.channel_slug ?? ''
  // Gives undefined while no read state is held for the place; readersOf then finds nobody and the
  // badge stays away.
  const cursorsIn = (state: ReadState) => (scope === 'thread' ? state.readStateByThread[parentId] : entryOf(state.readStateByChannel, slug))
  return <MemberReceipt message={message} cursorsIn={cursorsIn} />
}

/**
 * ReadState below names the same four fields. A selector that needs another one has to have it
 * added in both.
 */
const useReadState = watchFields('readStateByChannel', 'readStateByThread', 'dmReadByPeer', 'settings')
type ReadState = Pick<AppState, 'readStateByChannel' | 'readStateByThread' | 'dmReadByPeer' | 'settings'>

/** Not to be selected: copied with the text, the number would stand at its end. */
const chipClass =
  'select-none inline-grid h-4 min-w-4 shrink-0 place-items-center rounded-4 bg-well px-1 font-semibold text-caption text-soft leading-none'

function DirectReceipt({ message, peer }: { message: MessageRecord; peer: string }) {
  const isUnread = useReadState(({ settings, dmReadByPeer }) => {
    // Only the user's own messages get a chip. A peer without a read time counts as 0 and so as
    // unread, while a time equal to the message's counts as read.
    return peer !== '' && message.sender?.id === settings?.user_tag && (entryOf(dmReadByPeer, peer) ?? 0) < message.received_at
  })
  if (!isUnread) return null
  return (
    <span role="img" aria-label="1명 안 읽음" {...tooltip('1명이 안 읽음')} className={chipClass}>
      1
    </span>
  )
}

interface MemberReceiptProps {
  message: MessageRecord
  /** How far the members have read, where the message stands; nothing while that is not known. */
  cursorsIn(state: ReadState): ReadCursors | undefined
}

function MemberReceipt({ message, cursorsIn }: MemberReceiptProps) {
  // Selects the number and not the lists: readersOf builds new arrays on each call, which would
  // never compare equal.
  const count = useReadState((state) => readersOf(message, cursorsIn(state)).nonReaders.length)
  // At 0 the chip is unmounted together with its anchor, so an open list closes once the last
  // member has read the message.
  return count > 0 && <MemberChip message={message} cursorsIn={cursorsIn} count={count} />
}

function MemberChip({ count, ...receipt }: MemberReceiptProps & { count: number }) {
  const [anchor, setAnchor] = useState<Element | null>(null)
  return (
    <>
      <button
        type="button"
        aria-label={`${count}명 안 읽음`}
        aria-expanded={anchor !== null}
        {...tooltip(`${count}명이 안 읽음 — 클릭하면 명단`)}
        onClick={(event) => {
          event.stopPropagation()
          setAnchor(anchor ? null : event.currentTarget)
        }}
        // A finger needs more than the chip shows.
        className={`${chipClass} hover:bg-press narrow:relative narrow:before:absolute narrow:before:-inset-2.5`}
      >
        {count}
      </button>
      {anchor && <OpenReceipt {...receipt} anchor={anchor} onClose={() => setAnchor(null)} />}
    </>
  )
}

/**
 * Mounted only while the list is open. It selects the stored cursors and sorts them into readers
 * while rendering, so the names move over as people read.
 */
function OpenReceipt({ message, cursorsIn, anchor, onClose }: MemberReceiptProps & { anchor: Element; onClose(): void }) {
  const cursors = useReadState(cursorsIn)
  const selfTag = useReadState((state) => state.settings?.user_tag ?? null)
  return <ReadReceiptPopover {...readersOf(message, cursors)} anchor={anchor} selfTag={selfTag} onClose={onClose} />
}
