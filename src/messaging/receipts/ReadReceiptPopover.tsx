/*
 * Lists the people behind a read receipt, readers first and the others below, with the totals in a
 * header that stays in view while the list scrolls. The caller has already sorted the tags into
 * the two lists; the popover only turns each tag into a row and keeps no state.
 */
import { Circle, CircleCheck } from 'lucide-react'
import { classes } from '~/foundation/kit/classes'
import { Popover } from '~/foundation/kit/popups/Popover'
import { useDisplayName } from '~/foundation/people/names'
import { ProfileAvatar } from '~/foundation/people/ProfileAvatar'
import type { Readers } from './readers'

/**
 * Takes both lists as props of their own, so the result of readersOf can be spread straight in.
 */
interface ReadReceiptPopoverProps extends Readers {
  anchor: Element
  /**
   * Null matches no tag, so no row is marked as the user's own.
   */
  selfTag: string | null
  onClose(): void
}

/** Names who has read a message and who has not. */
export function ReadReceiptPopover({ anchor, readers, nonReaders, selfTag, onClose }: ReadReceiptPopoverProps) {
  // The caller's order is kept. Keys are tags, so a tag may stand only once in a list.
  const rows = (tags: string[], hasRead: boolean) =>
    tags.map((tag) => <ReadReceiptRow key={tag} userTag={tag} selfTag={selfTag} hasRead={hasRead} />)
  return (
    <Popover anchor={anchor} onClose={onClose} placement="top-start" label="읽음 확인" className="max-h-75 w-58 overflow-y-auto">
      <div className="sticky top-0 bg-sheet px-3 py-2 text-small">
        <span className="font-semibold text-ink">읽음 {readers.length}</span>
        {nonReaders.length > 0 && <span className="text-muted"> · 안 읽음 {nonReaders.length}</span>}
      </div>
      <div className="px-3 pb-2">
        {rows(readers, true)}
        {nonReaders.length > 0 && <h3 className="pt-1.5 pb-0.5 text-caption text-muted">안 읽음</h3>}
        {rows(nonReaders, false)}
      </div>
    </Popover>
  )
}

interface ReadReceiptRowProps {
  userTag: string
  selfTag: string | null
  hasRead: boolean
}

/**
 * A component of its own because it calls a hook for each person, which a loop over lists of
 * changing length may not do.
 */
function ReadReceiptRow({ userTag, selfTag, hasRead }: ReadReceiptRowProps) {
  // If the name turns out to be the tag itself, the smaller line with the tag is left out, so it
  // is not shown twice.
  const name = useDisplayName(userTag, userTag)
  return (
    <div className={classes('flex items-center gap-2 py-1', hasRead ? 'text-ink' : 'text-muted')}>
      <ProfileAvatar tag={userTag} display={name} sizeClass="size-6" textClass="text-micro" clickable={false} />
      <span className="min-w-0 flex-1">
        <span className="block truncate">
          {name}
          {userTag === selfTag && ' (나)'}
        </span>
        {name !== userTag && <span className="block truncate text-caption text-muted">{userTag}</span>}
      </span>
      {hasRead ? (
        <CircleCheck size={16} role="img" aria-label="읽음" className="text-emerald-600" />
      ) : (
        <Circle size={16} role="img" aria-label="안 읽음" className="text-faint" />
      )}
    </div>
  )
}
