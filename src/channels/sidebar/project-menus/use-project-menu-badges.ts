import { useState, useSyncExternalStore } from 'react'
import { useAppStore } from '~/foundation/store/app-store'
import { createProjectMenus, projectMenuBadges } from './project-menus'
import { useSeenTimes } from './project-menus-seen'

/** What the sidebar shows beside its project menus. `markSeen` belongs to opening one. */
export function useProjectMenuBadges() {
  const [menus] = useState(createProjectMenus)
  const lists = useSyncExternalStore(menus.subscribe, menus.getState)
  const [seen, markSeen] = useSeenTimes()
  const channels = useAppStore((state) => state.channels)
  const unreadByChannel = useAppStore((state) => state.unreadByChannel)
  return { badges: projectMenuBadges(lists, seen, channels, unreadByChannel), markSeen }
}
