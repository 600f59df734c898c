import { oneAtATime } from '~/foundation/async/pacing/one-at-a-time'
import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'
import { fieldsOf, idOf } from '~/platform/bridge/json-fields'
import { buildAgentState } from './agent-state'
import { type AgentCommand, type AgentResult, readCommands, runVisionAgentCommand } from './commands'

interface FileAgentOptions {
  pollMs?: number
  onCommandsProcessed?(): void
}

export interface VisionFileAgent {
  /** Where other programs find the roadmap and leave their commands. */
  baseDir: string
  /** Writes the roadmap there as it stands. */
  refresh(): Promise<void>
  stop(): Promise<void>
}

const shortestPollMs = 500
const usualPollMs = 2000
const mostWriteFailures = 3

/**
 * Takes commands from the host and brings back their results. The host gives each command once, so what a failure leaves
 * over is kept for the next time: first a result that could not be written, then the commands that have not run.
 */
function createCommandLine(ctx: PluginContext) {
  let waiting: AgentCommand[] = []
  let unwritten: { id: string; result: AgentResult; failures: number } | undefined

  async function writeResult(): Promise<void> {
    if (!unwritten) return
    const { id, result } = unwritten
    try {
      await ctx.service('agent.write-result', { id, result })
    } catch (failure) {
      unwritten.failures++
      if (unwritten.failures < mostWriteFailures) throw failure
      ctx.log.warn(`[file-agent] result of cmd ${id} given up`, errorMessage(failure))
    }
    unwritten = undefined
  }

  /** Tells of each command that has run. */
  async function runWaiting(onRun: () => void): Promise<void> {
    await writeResult()
    for (let command = waiting.shift(); command; command = waiting.shift()) {
      const result = await runVisionAgentCommand(ctx, command)
      onRun()
      unwritten = { id: command.id, result, failures: 0 }
      ctx.log.info(`[file-agent] cmd ${command.id} method=${command.method} ok=${result.ok}`)
      await writeResult()
    }
  }

  return async (onRun: () => void): Promise<void> => {
    await runWaiting(onRun)
    waiting = readCommands(fieldsOf(await ctx.service('agent.poll-commands')).commands)
    await runWaiting(onRun)
  }
}

/** Serves other programs through a folder that the desktop host keeps. Fails when the host refuses. */
export async function startVisionFileAgent(
  ctx: PluginContext,
  { pollMs = usualPollMs, onCommandsProcessed }: FileAgentOptions = {},
): Promise<VisionFileAgent> {
  const intervalMs = Math.max(shortestPollMs, pollMs)
  const baseDir = idOf(fieldsOf(await ctx.service('agent.install')).base_dir) ?? ''

  const refresh = oneAtATime(async () => {
    try {
      await ctx.service('agent.write-state', JSON.stringify(await buildAgentState(ctx), null, 2))
    } catch (failure) {
      ctx.log.warn('[file-agent] state dump failed', errorMessage(failure))
    }
  })
  await refresh()

  const serveCommands = createCommandLine(ctx)
  async function serve(): Promise<void> {
    let hasRun = false
    try {
      await serveCommands(() => {
        hasRun = true
      })
    } catch (failure) {
      ctx.log.warn('[file-agent] poll failed', errorMessage(failure))
    }
    if (!hasRun) return
    await refresh()
    onCommandsProcessed?.()
  }

  let isServing = false
  async function poll(): Promise<void> {
    if (isServing) return
    isServing = true
    try {
      await serve()
    } finally {
      isServing = false
    }
  }
  const timer = setInterval(() => void poll(), intervalMs)
  ctx.log.info(`[file-agent] started at ${baseDir} (poll ${intervalMs}ms)`)

  return {
    baseDir,
    refresh,
    async stop() {
      clearInterval(timer)
      // The host may have ended the agent by itself.
      await ctx.service('agent.uninstall').catch(() => undefined)
      ctx.log.info('[file-agent] stopped')
    },
  }
}
