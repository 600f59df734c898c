import { createSharedTurns } from '~/foundation/async/pacing/in-turn'
import { oneAtATime } from '~/foundation/async/pacing/one-at-a-time'
import type { PluginContext } from '~/foundation/plugins/context'
import { readLocalJson } from '~/foundation/storage/local-storage'
import { onUserChange, sameUserGuard, writeUserLocal } from '~/foundation/store/user-change'
import { errorMessage } from '~/platform/bridge/errors'
import { fieldsOf, idOf, optional, type Read, recordOf, recordOrDefaults } from '~/platform/bridge/json-fields'
import { buildAgentState } from './agent-state'
import { readCommands, runVisionAgentCommand } from './commands'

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

const readLeftover = recordOrDefaults({
  /** Commands that have not run. */
  waiting: readCommands,
  /** A result that could not be written yet. */
  unwritten: optional(recordOf({ id: idOf, result: fieldsOf, failures: 0 })),
})
type Leftover = Read<typeof readLeftover>

/**
 * The host gives each command once, so what is still to do outlasts the agent and its window: the next poll of any window
 * goes on with it, as long as the same user is there.
 */
const leftoverKey = 'parlora.vision.agent-commands'
/** Only where the storage takes nothing. */
let inMemory: Leftover | undefined
onUserChange(() => {
  inMemory = undefined
})
const leftover = (): Leftover => inMemory ?? readLeftover(readLocalJson(leftoverKey))
function keep(left: Leftover): void {
  inMemory = writeUserLocal(leftoverKey, JSON.stringify(left)) ? undefined : left
}
const inTurn = createSharedTurns('parlora:vision:agent-commands')

async function writeResult({ service, log }: PluginContext, { waiting, unwritten }: Leftover, isSameUser: () => boolean): Promise<void> {
  if (!unwritten) return
  const { id, result, failures } = unwritten
  try {
    await service('agent.write-result', { id, result })
  } catch (failure) {
    if (failures + 1 < mostWriteFailures) {
      if (isSameUser()) keep({ waiting, unwritten: { ...unwritten, failures: failures + 1 } })
      throw failure
    }
    log.warn(`[file-agent] result of cmd ${id} given up`, errorMessage(failure))
  }
  if (isSameUser()) keep({ waiting, unwritten: undefined })
}

/** Tells of each command that has run. */
async function runWaiting(ctx: PluginContext, onRun: () => void): Promise<void> {
  const isSameUser = sameUserGuard()
  await writeResult(ctx, leftover(), isSameUser)
  for (let [command, ...waiting] = leftover().waiting; command && isSameUser(); [command, ...waiting] = leftover().waiting) {
    const result = await runVisionAgentCommand(ctx, command)
    onRun()
    ctx.log.info(`[file-agent] cmd ${command.id} method=${command.method} ok=${result.ok}`)
    const left = { waiting, unwritten: { id: command.id, result: { ...result }, failures: 0 } }
    if (isSameUser()) keep(left)
    await writeResult(ctx, left, isSameUser)
  }
}

/** Takes commands from the host and brings back their results. */
async function serveCommands(ctx: PluginContext, onRun: () => void): Promise<void> {
  await runWaiting(ctx, onRun)
  const isSameUser = sameUserGuard()
  const waiting = readCommands(fieldsOf(await ctx.service('agent.poll-commands')).commands)
  if (waiting.length === 0 || !isSameUser()) return
  keep({ waiting, unwritten: undefined })
  await runWaiting(ctx, onRun)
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

  async function serve(): Promise<void> {
    let hasRun = false
    try {
      await inTurn(() =>
        serveCommands(ctx, () => {
          hasRun = true
        }),
      )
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
      // The host may have ended the agent by itself.
      await ctx.service('agent.uninstall').catch(() => undefined)
      ctx.log.info('[file-agent] stopped')
    },
  }
}
