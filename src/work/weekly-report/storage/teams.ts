import type { PluginContext, PluginSharedStore } from '~/foundation/plugins/context'
import { listOf, textOf } from '~/platform/bridge/json-fields'

const teamsKey = 'registered-teams'
const mostTries = 3
const readNames = listOf(textOf)

/** A team's name is stored without any white space. */
export const storedTeamName = (name: string): string => name.replace(/\s/g, '')

export const koreanOrder = new Intl.Collator('ko').compare

export async function loadRegisteredTeams(ctx: PluginContext): Promise<string[]> {
  return readNames((await ctx.storage.shared?.get(teamsKey))?.value)
}

async function appendTeam(shared: PluginSharedStore, name: string): Promise<void> {
  const entry = await shared.get(teamsKey)
  const names = readNames(entry?.value)
  if (names.includes(name)) return
  await shared.set(teamsKey, [...names, name], entry?.updated_at)
  if (entry) return
  // The very first list has no version to guard it, so somebody else's first list may have replaced it.
  if (!readNames((await shared.get(teamsKey))?.value).includes(name)) throw new Error('Conflict: the first list of teams was replaced')
}

/** Adds a name to the organisation's teams. When somebody else changes the list at the same moment, it tries again. */
export async function registerTeam(ctx: PluginContext, name: string): Promise<void> {
  const { shared } = ctx.storage
  const team = storedTeamName(name)
  if (!shared || !team) return
  for (let tries = 1; ; tries++) {
    try {
      return await appendTeam(shared, team)
    } catch (failure) {
      const triesAgain = tries < mostTries && /409|conflict/i.test(String(failure))
      ctx.log.warn(triesAgain ? 'Conflict registering team, retrying...' : 'Failed to register team', failure)
      if (!triesAgain) throw failure
    }
  }
}
