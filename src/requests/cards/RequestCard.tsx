import { CalendarClock, Lock } from 'lucide-react'
import type { ReactNode } from 'react'
import { formatDayLabel } from '~/foundation/format/time'
import { MessageCard } from '~/foundation/kit/cards/MessageCard'

interface RequestCardProps {
  icon: ReactNode
  title: string | undefined
  /** Who is asked, while the request is open. */
  audience: string
  closed: boolean
  dueAt: string | null | undefined
  /** The action row. */
  children: ReactNode
}

/** What a request to the people of a channel shows of itself: title, audience, due day. */
export function RequestCard({ icon, title, audience, closed, dueAt, children }: RequestCardProps) {
  const due = Date.parse(dueAt ?? '')
  const detail = (
    <span className="flex items-center gap-1.5">
      {closed ? (
        <>
          <Lock size={12} /> 마감됨
        </>
      ) : (
        audience
      )}
      {!closed && !Number.isNaN(due) && (
        <>
          <CalendarClock size={12} className="ml-1" /> {formatDayLabel(due)}
        </>
      )}
    </span>
  )
  return <MessageCard icon={icon} title={title} detail={detail} footer={<div className="flex items-center gap-2">{children}</div>} />
}
