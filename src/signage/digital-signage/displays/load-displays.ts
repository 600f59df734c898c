/*
 * Gathers the tab's lists in parallel into one object, whose type the other files take from here.
 */
import { signageApi } from '../service'

/** Everything the tab shows but the health, which may come later. */
export async function loadDisplays() {
  // A failure of the first four fails the whole load. Releases and rollout are caught, so the
  // displays still show without them.
  const [list, playlists, schedules, groups, releases, rollout] = await Promise.all([
    signageApi.listDisplays(),
    signageApi.listPlaylists(),
    signageApi.listSchedules(),
    signageApi.listDisplayGroups(),
    signageApi.listReleases().catch(() => []),
    signageApi.getRollout().catch(() => undefined),
  ])
  return { ...list, playlists, schedules, groups, versions: [...new Set(releases)], rollout }
}

export type DisplaysData = Awaited<ReturnType<typeof loadDisplays>>
