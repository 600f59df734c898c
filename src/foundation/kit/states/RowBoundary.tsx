import { TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { useKitTexts } from '~/foundation/i18n/kit-texts'
import { classes } from '../classes'
import { ErrorBoundary } from './ErrorBoundary'

interface RowBoundaryProps {
  /** What the row shows; another one is tried afresh. */
  record: unknown
  /** The element of the line that stands in for the row. */
  as?: 'div' | 'li'
  className?: string
  children: ReactNode
}

/** A record that can't be rendered costs its own row or card, and a quiet line says so. */
export function RowBoundary({ record, as: Line = 'div', className = 'px-4', children }: RowBoundaryProps) {
  return (
    <ErrorBoundary
      resetKey={record}
      fallback={
        <Line className={classes('flex items-center gap-1.5 py-1.5 text-muted text-small', className)}>
          <TriangleAlert size={14} aria-hidden className="shrink-0" />
          <FailureText />
        </Line>
      }
    >
      {children}
    </ErrorBoundary>
  )
}

const FailureText = () => useKitTexts().rowFailed
