/*
 * Puts content behind a title in a native details element, so the browser handles opening and
 * closing and no React state is kept.
 */
import { ChevronRight } from 'lucide-react'
import type { ReactNode } from 'react'
import { classes } from '../classes'

interface FoldProps {
  title: string
  /**
   * Only the starting state: a re-render with the same value doesn't undo what the user has
   * toggled.
   */
  isOpenAtFirst?: boolean
  className?: string
  children: ReactNode
}

/** What is needed now and then, behind its title. */
export function Fold({ title, isOpenAtFirst, className, children }: FoldProps) {
  return (
    <details open={isOpenAtFirst} className={classes('group/fold', className)}>
      <summary className="flex w-fit cursor-pointer items-center gap-1 py-1 font-medium text-small text-soft narrow:py-3">
        <ChevronRight size={14} className="transition-transform group-open/fold:rotate-90" />
        {title}
      </summary>
      <div className="pt-2">{children}</div>
    </details>
  )
}
