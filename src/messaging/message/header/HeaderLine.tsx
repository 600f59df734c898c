/*
 * Draws the top line of a message: the sender's name, their marks, the time, the priority and the
 * send state, with the caller's children last. The name and the departed mark come from people
 * data by the sender's id, while the rest is read from the message itself. Both lookups are hooks,
 * so they run on every render, even when the message has no sender.
 */
import { CircleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { formatDateTimeLong, formatTimeHHmm } from '~/foundation/format/time'
import { classes } from '~/foundation/kit/classes'
import { Tag } from '~/foundation/kit/marks/Tag'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { useDisplayName } from '~/foundation/people/names'
import { usePeopleFields } from '~/foundation/people/profiles'
import type { MessageRecord } from '~/platform/bridge/records'
import { SendState } from './SendState'

interface HeaderLineProps {
  message: MessageRecord
  senderName: string
  isSelf: boolean
  /** The action bar, at the end of the line. */
  children?: ReactNode
}

/** Who wrote, when, and what is the matter with the message. */
export function HeaderLine({ message, senderName, isSelf, children }: HeaderLineProps) {
  const { sender, received_at } = message
  const isBot = sender?.type === 'service'
  const name = useDisplayName(sender?.id, senderName)
  // A service sender is never marked as departed, whatever its profile says. The strict comparison
  // turns a missing sender or profile into false, so the tag waits until a profile states it.
  const departed = usePeopleFields((state) => !isBot && state.profiles[sender?.id ?? '']?.departed === true)
  return (
    <div className="flex min-w-0 items-center gap-1.5 leading-5">
      <span className={classes('truncate-clip font-semibold', isSelf ? 'text-accent-ink' : 'text-ink')}>{name}</span>
      {departed && <Tag>퇴사</Tag>}
      {isBot && <Tag>BOT</Tag>}
      <time className="shrink-0 text-muted text-small" {...tooltip(formatDateTimeLong(received_at))}>
        {formatTimeHHmm(received_at)}
      </time>
      {message.priority === 'high' && (
        <span className="inline-flex shrink-0 items-center gap-1 font-semibold text-rose-700 text-small">
          <CircleAlert size={14} aria-hidden />
          HIGH
        </span>
      )}
      <SendState message={message} />
      {children}
    </div>
  )
}
