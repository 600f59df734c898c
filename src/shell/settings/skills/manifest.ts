import { fieldsOf } from '~/platform/bridge/json-fields'

/** What a skill says about itself, line by line. */
export interface SkillManifest {
  usage: string[]
  examples: string[]
}

const linesOf = (value: unknown) => (Array.isArray(value) ? value.filter((line) => typeof line === 'string') : [])

/** Published openly, so the request carries no token. A skill without it simply says nothing. */
export async function fetchSkillManifest(serverUrl: string, name: string): Promise<SkillManifest> {
  try {
    const answer = await fetch(`${serverUrl}/skills/${encodeURIComponent(name)}/manifest.json`)
    const { usage, examples } = fieldsOf(answer.ok ? await answer.json() : null)
    return { usage: linesOf(usage), examples: linesOf(examples) }
  } catch {
    return { usage: [], examples: [] }
  }
}
