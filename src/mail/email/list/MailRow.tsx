/*
 * Draws one mail of a list, in two lines for a narrow window and in one line for a wide one. The
 * pieces are built first and then arranged by either layout, so a change to a piece reaches both.
 * Opening and flagging are handed to the caller; the star and the actions stand beside the opening
 * button and not in it, since a button may not hold another.
 */
import { Paperclip } from 'lucide-react'
import { useTimeText } from '~/foundation/format/use-time-text'
import { classes } from '~/foundation/kit/classes'
import { useIsNarrow } from '~/foundation/window/viewport'
import type { MailMessageSummary } from '~/platform/bridge/tool-records/mail'
import type { FolderRole } from '../folder-role'
import { formatListDate, mailSenderLabel, mailSubjectLabel } from '../formats'
import { RowActions } from './RowActions'
import { StarButton } from './StarButton'

interface MailRowProps {
  mail: MailMessageSummary
  isSelected: boolean
  /** Of the row's folder; a search hit has none, and offers no actions. */
  role?: FolderRole
  onOpen(): void
  onToggleFlag(): void
}

/** The text's button covers the whole row; the other buttons lie above it. */
const coversRow =
  'text-left outline-none after:absolute after:inset-0 after:rounded-6 after:-outline-offset-2 after:outline-accent focus-visible:after:outline-2'

export function MailRow({ mail, isSelected, role, onOpen, onToggleFlag }: MailRowProps) {
  const isNarrow = useIsNarrow()
  const dateText = useTimeText(() => formatListDate(mail.date))
  // Shared by sender and subject, so an unread mail stands out in both while its preview stays
  // muted.
  const emphasis = mail.seen ? 'text-soft' : 'font-semibold text-ink'

  // The outer span remains for a read mail, so that the senders line up with and without a dot.
  const dot = (
    <span className="size-1.5 shrink-0">
      {!mail.seen && <span role="img" aria-label="안 읽음" className="block size-full rounded-full bg-accent" />}
    </span>
  )
  const sender = (
    <span className={classes('truncate-clip', isNarrow ? 'flex-1' : '@xl:w-40 w-18 shrink-0', emphasis)}>{mailSenderLabel(mail)}</span>
  )
  // The dash appears only with a preview; whitespace-pre keeps its double spaces, which HTML would
  // otherwise collapse.
  const subject = (
    <span className="truncate-clip block flex-1 text-muted">
      <span className={emphasis}>{mailSubjectLabel(mail)}</span>
      {mail.preview && <span className="whitespace-pre">{'  —  '}</span>}
      {mail.preview}
    </span>
  )
  const clip = mail.has_attach && <Paperclip size={14} role="img" aria-label="첨부 있음" className="shrink-0 text-faint" />
  const date = (
    <span className={classes('shrink-0 whitespace-nowrap text-right text-muted text-small', !isNarrow && 'min-w-15')}>{dateText}</span>
  )
  // The label names what a click will do and not the present state: a flagged mail offers to take
  // the star away.
  const star = <StarButton size="small" label={mail.flagged ? '별표 해제' : '별표'} flagged={mail.flagged} onClick={onToggleFlag} />
  const fill = isSelected ? 'bg-accent-row' : 'hover:bg-sunken'

  // The star is placed over the top right corner, and the right padding of the first line keeps
  // the date clear of it. This layout has no row actions, even when a role is given.
  if (isNarrow) {
    return (
      <div data-mail-uid={mail.uid} className={classes('relative border-well border-b', fill)}>
        <button
          type="button"
          aria-current={isSelected || undefined}
          onClick={onOpen}
          className={classes('block w-full py-2.5 pr-3 pl-2.5', coversRow)}
        >
          <span className="flex items-center gap-1.5 pr-7 text-[15px]">
            {dot}
            {sender}
            {clip}
            {date}
          </span>
          <span className="mt-0.5 flex pl-3 text-reading">{subject}</span>
        </button>
        <span className="absolute top-0.5 right-1 flex">{star}</span>
      </div>
    )
  }
  // The row must stay relative, since the opening button's stretched area is measured against it;
  // without that it would cover some larger ancestor. It is also the group whose hover, or
  // keyboard focus within, brings the actions into sight.
  return (
    <div data-mail-uid={mail.uid} className={classes('group/row relative flex h-10 items-center border-well border-b px-2', fill)}>
      <button
        type="button"
        aria-current={isSelected || undefined}
        onClick={onOpen}
        className={classes('flex min-w-0 flex-1 items-center gap-1.5', coversRow)}
      >
        {dot}
        {sender}
        {subject}
        {clip}
      </button>
      {role && (
        // Out of sight, but in the order of Tab.
        <span className="sr-only group-hover/row:not-sr-only group-has-focus-visible/row:not-sr-only">
          <RowActions uid={mail.uid} role={role} />
        </span>
      )}
      {star}
      {date}
    </div>
  )
}
