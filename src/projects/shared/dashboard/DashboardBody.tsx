import type { ReactNode } from 'react'
import { useProjectsT } from '../../texts/use-projects-t'

/** The scrolling area below the header. It takes the focus, since a tab of nothing but charts could not be scrolled by keyboard otherwise. */
export function DashboardBody({ children }: { children: ReactNode }) {
  const t = useProjectsT()
  return (
    <section
      aria-label={t('projects.dashboard.modeDashboard')}
      // biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls
      tabIndex={0}
      className="@container relative min-h-0 flex-1 overflow-y-auto px-5 py-4 -outline-offset-2 narrow:px-4"
    >
      {children}
    </section>
  )
}
