import { CalendarClock, Lock } from 'lucide-react'
import type { ReactNode } from 'react'
import { formatDayLabel } from '~/foundation/format/time'
import { useTimeText } from '~/foundation/format/use-time-text'
import { MessageCard } from '~/foundation/kit/cards/MessageCard'
import { ProgressBar } from '~/foundation/kit/states/ProgressBar'

interface RequestCardProps {
  icon: ReactNode
  title: string | undefined
  /** Who is asked, while the request is open. */
  audience: string
  closed: boolean
  dueAt: string | null | undefined
  /** How many of those who were asked have answered. */
  progress: { text: string; percent: number } | undefined
  /** The action row. */
  children: ReactNode
}

/** What a request to the people of a conversation shows of itself: title, audience, due day, progress. */
export function RequestCard({ icon, title, audience, closed, dueAt, progress, children }: RequestCardProps) {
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
      {!closed && !Number.isNaN(due) && <DueDay due={due} />}
    </span>
  )
  const footer = (
    <div className="flex flex-col gap-3">
      {progress && (
        <div>
          <div className="mb-1 flex justify-between text-small text-soft">
            <span>{progress.text}</span>
            <span>{progress.percent}%</span>
          </div>
          <ProgressBar label={progress.text} value={progress.percent} />
        </div>
      )}
      <div className="flex flex-wrap items-center gap-2 empty:hidden">{children}</div>
    </div>
  )
  return <MessageCard icon={icon} title={title} detail={detail} footer={footer} />
}

function DueDay({ due }: { due: number }) {
  const day = useTimeText(() => formatDayLabel(due))
  return (
    <>
      <CalendarClock size={12} className="ml-1" /> {day}
    </>
  )
}

const stateTones = { done: 'text-emerald-700', waiting: 'text-sky-700', refused: 'text-rose-700', over: 'text-muted' }

/** Where the user stands with the request, in the action row and as high as its buttons. */
export function OwnState({ tone, children }: { tone: keyof typeof stateTones; children: ReactNode }) {
  return <span className={`flex h-6.5 items-center gap-1.5 font-medium text-small narrow:h-9 ${stateTones[tone]}`}>{children}</span>
}
