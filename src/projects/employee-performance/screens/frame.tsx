/*
 * Gives the performance screens a common look: the heading line, the states for loading, empty and
 * failed, and the drawer. Each part wraps a general component with fixed wording, icon or layout
 * and keeps no state of its own.
 */
import { Trophy } from 'lucide-react'
import type { ReactNode } from 'react'
import { SideDrawer } from '~/foundation/kit/panels/SideDrawer'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { ErrorState } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'

/** A screen's first line, with its controls at the right end. */
export function ScreenHeading({ title, count, children }: { title: string; count?: string; children: ReactNode }) {
  // The title's automatic margin pushes the controls to the right, and they wrap below it when
  // room is short. A count of '0명' still shows, being a text that isn't empty.
  return (
    <div className="flex flex-wrap items-center justify-end gap-2">
      <div className="mr-auto flex items-baseline gap-2">
        <h2 className="text-ink text-title">{title}</h2>
        {count && <span className="text-muted text-small">{count}</span>}
      </div>
      {children}
    </div>
  )
}

export function PerformanceLoading({ label }: { label?: string }) {
  return (
    <div className="grid grow">
      <Loading text={label} />
    </div>
  )
}

export function PerformanceEmpty({ title, hint }: { title: string; hint?: string }) {
  return (
    <div className="grid grow">
      <EmptyState icon={<Trophy size={20} />} title={title} description={hint} />
    </div>
  )
}

/** What could not be read is not empty. */
export function PerformanceFailure({ error, onRetry }: { error: string; onRetry(): void }) {
  return <ErrorState title="성과 데이터를 불러올 수 없습니다" description={error} onRetry={onRetry} />
}

/** Open while mounted. Escape leaves it alone. */
export function PerformanceDrawer({ width = 720, ...drawer }: { title: string; width?: number; onClose(): void; children: ReactNode }) {
  // The fixed settings come after the spread, so a caller's props can't replace them. In a
  // container of 600px the limit is 560px, which wins over the default width of 720. Children must
  // not shrink, or the flex column would squeeze long content instead of scrolling it.
  return (
    <SideDrawer
      {...drawer}
      width={width}
      maxWidth="calc(100% - 40px)"
      closeOnEsc={false}
      bodyClassName="flex min-h-0 flex-1 flex-col gap-5 overflow-y-auto p-4 *:shrink-0"
    />
  )
}
