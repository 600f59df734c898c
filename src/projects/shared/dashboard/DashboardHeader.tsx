/*
 * Draws the dashboard's title line with its tabs and the page's own controls. The measured width
 * of the header decides what is shortened, and the controls receive the same `compact` flag, so
 * they shrink together with the tabs. Which tab is open, and whether the exec tab is offered,
 * comes from the parent through `tabs`.
 */
import { Briefcase, User, Users } from 'lucide-react'
import type { ReactNode } from 'react'
import { useElementWidth } from '~/foundation/kit/page/element-width'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import type { TabItem } from '~/foundation/kit/tabs/tabs'
import { useProjectsT } from '../../texts/use-projects-t'
import type { DashboardTab, DashboardTabState } from './dashboard-tab'

/**
 * Below this the title is hidden from view but stays a heading for screen readers. At 700 the
 * title still shows and the tabs are icons; at 500 the title is gone too.
 */
const titleMinWidth = 560
const labelsMinWidth = 760

interface DashboardHeaderProps {
  icon: ReactNode
  title: string
  tabs: DashboardTabState
  /** The controls at the right end. */
  children(compact: boolean): ReactNode
}

/** One line at any width: the tabs' labels give way first, then the title. */
export function DashboardHeader({ icon, title, tabs, children }: DashboardHeaderProps) {
  const t = useProjectsT()
  const [header, measured] = useElementWidth()
  // Until there is a measurement the header counts as wide, so labels and title are shown in full.
  const width = measured ?? Number.POSITIVE_INFINITY
  const compact = width < labelsMinWidth
  const items: TabItem<DashboardTab>[] = [
    { key: 'exec', label: t('projects.dashboard.tabExec'), icon: <Briefcase size={14} /> },
    { key: 'team', label: t('projects.dashboard.tabTeam'), icon: <Users size={14} /> },
    { key: 'mine', label: t('projects.dashboard.tabMine'), icon: <User size={14} /> },
  ]
  // The header also serves to drag the window. The tabs and controls are taken out of that region,
  // or a press on them would drag instead of click.
  return (
    <header
      ref={header}
      className="flex h-11 shrink-0 items-center gap-2 border-line border-b pr-2.5 pl-5 [-webkit-app-region:drag] narrow:h-12 narrow:gap-1.5 narrow:pr-1 narrow:pl-3"
    >
      <span className="flex shrink-0 text-accent *:[svg]:size-4.5">{icon}</span>
      <h1 className={width < titleMinWidth ? 'sr-only' : 'mr-2 truncate text-ink text-title'}>{title}</h1>
      <SegmentedTabs
        items={items.filter(({ key }) => key !== 'exec' || tabs.showsExec)}
        selected={tabs.tab}
        onSelect={tabs.choose}
        iconsOnly={compact}
        className="[-webkit-app-region:no-drag]"
      />
      <div className="ml-auto flex shrink-0 items-center gap-0.5 [-webkit-app-region:no-drag]">{children(compact)}</div>
    </header>
  )
}
