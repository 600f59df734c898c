/*
 * Offers the switch between a page's dashboard and its management view. It holds no state: the
 * parent passes the mode in and learns of a choice through onChange.
 */
import { ChartColumn, List } from 'lucide-react'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import { useProjectsT } from '../texts/use-projects-t'

/**
 * PageMode is derived from this list, but the tabs below are written out, so a new mode needs an
 * entry in both.
 */
export const pageModes = ['dashboard', 'manage'] as const
export type PageMode = (typeof pageModes)[number]

interface ProjectsModeSwitchProps {
  mode: PageMode
  onChange(mode: PageMode): void
  /** Icons only. */
  compact: boolean
  /** For a page that manages something else than projects. */
  manageLabel?: string
}

export function ProjectsModeSwitch({ mode, onChange, compact, manageLabel }: ProjectsModeSwitchProps) {
  // `??` lets the usual label stand in when `manageLabel` is undefined, while an empty one would
  // be kept.
  const t = useProjectsT()
  return (
    <SegmentedTabs
      items={[
        { key: 'dashboard', label: t('projects.dashboard.modeDashboard'), icon: <ChartColumn size={14} /> },
        { key: 'manage', label: manageLabel ?? t('projects.dashboard.modeManage'), icon: <List size={14} /> },
      ]}
      selected={mode}
      onSelect={onChange}
      iconsOnly={compact}
      className="mx-1"
    />
  )
}
