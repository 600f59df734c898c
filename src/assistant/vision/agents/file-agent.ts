import { oneAtATime } from '~/foundation/async/pacing/one-at-a-time'
import type { PluginContext } from '~/foundation/plugins/context'
import { onUserChange } from '~/foundation/store/user-change'
import { errorMessage } from '~/platform/bridge/errors'
import { fieldsOf, idOf } from '~/platform/bridge/json-fields'
import { buildAgentState } from './agent-state'
import { endCollecting, shareCollecting } from './collecting'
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
 * The host gives each command once, so what a failure leaves over is kept for the next poll, or for the next agent when this
 * one is stopped: first a result that could not be written, then the commands that have not run.
 */
let waiting: AgentCommand[] = []
let unwritten: { id: string; result: AgentResult; failures: number } | undefined
onUserChange(() => {
  waiting = []
  unwritten = undefined
})

async function writeResult({ service, log }: PluginContext): Promise<void> {
  if (!unwritten) return
  const written = unwritten
  const { id, result } = written
  try {
    await service('agent.write-result', { id, result })
  } catch (failure) {
    written.failures++
    if (written.failures < mostWriteFailures) throw failure
    log.warn(`[file-agent] result of cmd ${id} given up`, errorMessage(failure))
  }
  unwritten = undefined
}

/** Tells of each command that has run. */
async function runWaiting(ctx: PluginContext, onRun: () => void): Promise<void> {
  await writeResult(ctx)
  for (let command = waiting.shift(); command; command = waiting.shift()) {
    const result = await runVisionAgentCommand(ctx, command)
    onRun()
    unwritten = { id: command.id, result, failures: 0 }
    ctx.log.info(`[file-agent] cmd ${command.id} method=${command.method} ok=${result.ok}`)
    await writeResult(ctx)
  }
}

/** Takes commands from the host and brings back their results. */
async function serveCommands(ctx: PluginContext, onRun: () => void): Promise<void> {
  await runWaiting(ctx, onRun)
  waiting = readCommands(fieldsOf(await ctx.service('agent.poll-commands')).commands)
  await runWaiting(ctx, onRun)
}

/** Serves other programs through a folder that the desktop host keeps. Fails when the host refuses. */
export async function startVisionFileAgent(
  ctx: PluginContext,
  { pollMs = usualPollMs, onCommandsProcessed }: FileAgentOptions = {},
): Promise<VisionFileAgent> {
  const intervalMs = Math.max(shortestPollMs, pollMs)
  const giveBackShare = await shareCollecting()
  const installed = await ctx.service('agent.install').catch(async (failure) => {
    await giveBackShare()
    throw failure
  })
  const baseDir = idOf(fieldsOf(installed).base_dir) ?? ''

  const refresh = oneAtATime(async () => {
    try {
      await ctx.service('agent.write-state', JSON.stringify(await buildAgentState(ctx), null, 2))
    } catch (failure) {
      ctx.log.warn('[file-agent] state dump failed', errorMessage(failure))
    }
  })
  await refresh()

  async function serve(): Promise<void> {
    let hasRun = false
    try {
      await serveCommands(ctx, () => {
        hasRun = true
      })
    } catch (failure) {
      ctx.log.warn('[file-agent] poll failed', errorMessage(failure))
    }
    if (!hasRun) return
    await refresh()
    onCommandsProcessed?.()
  }

  let serving: Promise<void> | undefined
  const timer = setInterval(() => {
    serving ??= serve().finally(() => {
      serving = undefined
    })
  }, intervalMs)
  ctx.log.info(`[file-agent] started at ${baseDir} (poll ${intervalMs}ms)`)

  return {
    baseDir,
    refresh,
    async stop() {
      clearInterval(timer)
      // Its commands are the next agent's too.
      await serving
      await giveBackShare()
      // The host may have ended the agent by itself.
      await endCollecting(() => ctx.service('agent.uninstall')).catch(() => undefined)
      ctx.log.info('[file-agent] stopped')
    },
  }
}
