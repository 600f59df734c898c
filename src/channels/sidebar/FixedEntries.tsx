import { ClipboardList, FileText, FolderKanban, Hourglass } from 'lucide-react'
import { useEffect, useEffectEvent } from 'react'
import { useProjectMenuBadges } from '~/channels/sidebar/project-menus/use-project-menu-badges'
import { SidebarRow } from '~/channels/sidebar/rows/SidebarRow'
import { useT } from '~/foundation/i18n/provider'
import { useAppStore } from '~/foundation/store/app-store'

const projectMenus = [
  { section: 'active', view: 'projects', label: 'projects.sidebarLabel', icon: <FolderKanban /> },
  { section: 'pending', view: 'pending-projects', label: 'projects.pending.sidebarLabel', icon: <Hourglass /> },
  { section: 'proposal', view: 'proposals', label: 'projects.proposals.sidebarLabel', icon: <FileText /> },
] as const

/** The day's work and the projects, above the channels. */
export function FixedEntries() {
  const t = useT()
  const view = useAppStore((state) => state.view)
  const { badges, markSeen } = useProjectMenuBadges()
  const setView = useAppStore((state) => state.setView)

  // What arrives in the list on screen has been seen.
  const shown = projectMenus.find((menu) => menu.view === view)?.section
  const hasUnseen = shown !== undefined && badges[shown].hasNew
  const see = useEffectEvent(markSeen)
  useEffect(() => {
    if (shown && hasUnseen) see(shown)
  }, [shown, hasUnseen])

  return (
    <div className="pb-2 narrow:pb-1">
      <SidebarRow
        icon={<ClipboardList />}
        label={t('statusBoard.sidebarLabel')}
        active={view === 'status-board'}
        onClick={() => setView('status-board')}
      />
      {projectMenus.map((menu) => (
        <SidebarRow
          key={menu.section}
          icon={menu.icon}
          label={t(menu.label)}
          unread={badges[menu.section].unread}
          isNew={badges[menu.section].hasNew}
          active={view === menu.view}
          onClick={() => {
            markSeen(menu.section)
            setView(menu.view)
          }}
        />
      ))}
    </div>
  )
}
