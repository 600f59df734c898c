/*
 * Gathers the team names that can be offered and registers further ones. Names from the
 * organisation's list and from submitted reports are merged into one sorted list, which a
 * successful registration extends without loading again.
 */
import { useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import type { PluginContext } from '~/foundation/plugins/context'
import { createFailureNotices } from '~/foundation/toast/failure-notices'
import { createSharedReports } from '../storage/reports'
import { koreanOrder, loadRegisteredTeams, registerTeam } from '../storage/teams'

const sortedOnce = (names: string[]) => [...new Set(names)].sort(koreanOrder)

async function loadKnownTeams(ctx: PluginContext): Promise<string[]> {
  const reports = createSharedReports(ctx)
  // The reading of reports gives no value here; it fills what all() returns below, so it must be
  // awaited first. If either part fails, the whole load fails.
  const [registered] = await Promise.all([loadRegisteredTeams(ctx), reports.read()])
  return sortedOnce([...registered, ...reports.all().flatMap(({ team }) => team ?? [])])
}

/** The registered teams and those that reports name. */
export function useKnownTeams(ctx: PluginContext) {
  const known = useLoad('teams', () => loadKnownTeams(ctx))
  const [failures] = useState(createFailureNotices)

  async function register(name: string): Promise<void> {
    await registerTeam(ctx, name).catch((failure) => {
      ctx.log.warn('Team registration failed', failure)
      failures.add(name, ctx.notify('팀 등록에 실패했습니다.', 'error'))
      // Passed on so that the caller does not take the team for registered; it also skips the
      // update and the success notice.
      throw failure
    })
    known.update((teams) => sortedOnce([...teams, name]))
    failures.takeBack(name)
    ctx.notify(`"${name}" 팀이 새롭게 등록되었습니다.`, 'success')
  }

  return { known, register }
}
