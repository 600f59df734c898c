import type { ScenarioDefinition, ScenarioPack } from '../scenario'
import { pack as channelOnboarding } from './channel-onboarding'
import { pack as digitalSignage } from './digital-signage'
import { pack as sshTerminal } from './ssh-terminal'

const scenarioPackRegistry: readonly ScenarioPack[] = [channelOnboarding, digitalSignage, sshTerminal].filter(({ id }) => id)

export interface FoundScenario {
  pack: ScenarioPack
  scenario: ScenarioDefinition
}

export function findScenario(packId: string, scenarioId: string): FoundScenario | null {
  const pack = scenarioPackRegistry.find(({ id }) => id === packId)
  const scenario = pack?.scenarios.find(({ id }) => id === scenarioId)
  return pack && scenario ? { pack, scenario } : null
}

/** Packs by the heading that they stand under. */
export const groupScenarioPacks = (): Map<string, ScenarioPack[]> => {
  const groups = new Map<string, ScenarioPack[]>()
  for (const pack of scenarioPackRegistry) groups.set(pack.group, [...(groups.get(pack.group) ?? []), pack])
  return groups
}
