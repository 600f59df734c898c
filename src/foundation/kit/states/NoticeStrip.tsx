import { CircleAlert, CircleCheck, Info, TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { classes } from '../classes'

const levels = {
  info: { Icon: Info, role: 'note', look: 'bg-indigo-50 text-indigo-700' },
  success: { Icon: CircleCheck, role: 'status', look: 'bg-emerald-50 text-emerald-700' },
  warn: { Icon: TriangleAlert, role: 'alert', look: 'bg-amber-50 text-amber-800' },
  error: { Icon: CircleAlert, role: 'alert', look: 'bg-rose-50 text-rose-700' },
}

interface NoticeStripProps {
  level?: keyof typeof levels
  /** A bold first line. */
  title?: string
  /** Small buttons at the right end; below the text where there is no room. */
  action?: ReactNode
  className?: string
  children: ReactNode
}

/** Says something about the list or form below it, for as long as it holds. The outcome of an action is a `toast`. */
export function NoticeStrip({ level = 'info', title, action, className, children }: NoticeStripProps) {
  const { Icon, role, look } = levels[level]
  return (
    <div
      role={role}
      className={classes('flex flex-wrap items-center justify-end gap-x-2 rounded-8 py-1 pr-1 pl-3 text-small', look, className)}
    >
      <div className="flex min-w-0 grow basis-48 gap-2 py-1 pr-2">
        <Icon size={16} aria-hidden="true" className="mt-px" />
        <div className="min-w-0 flex-1">
          {title && <p className="font-semibold">{title}</p>}
          {children}
        </div>
      </div>
      {action && <div className="flex shrink-0 items-center gap-1">{action}</div>}
    </div>
  )
}
