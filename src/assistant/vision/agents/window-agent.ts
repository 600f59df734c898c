import type { PluginContext } from '~/foundation/plugins/context'
import { nowIso } from '../data/records'
import { agentRequests } from './requests'

const meta = { version: '0.1.0', api: '1', mountedAt: nowIso() }

function createWindowAgent(ctx: PluginContext, actor: string) {
  // Priorities are left to people and to the file agent.
  const { setPriority: _, ...requests } = agentRequests(ctx, actor)
  return { ...requests, meta: () => meta }
}

declare global {
  /** For tools that drive this window's scripts. */
  var __visionAgent: ReturnType<typeof createWindowAgent> | undefined
}

/** Opens the roadmap to scripts of this window. Gives what removes the agent, unless another has taken its place. */
export function installVisionAgentApi(ctx: PluginContext, actor = 'agent'): () => void {
  const agent = createWindowAgent(ctx, actor)
  globalThis.__visionAgent = agent
  ctx.log.info('agent API installed at __visionAgent, try: await __visionAgent.next()')
  return () => {
    if (globalThis.__visionAgent === agent) Reflect.deleteProperty(globalThis, '__visionAgent')
  }
}
