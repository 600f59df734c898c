import { createTurns } from '~/foundation/async/pacing/in-turn'
import { readLocalList, writeLocal } from '~/foundation/storage/local-storage'
import { isGone } from '~/platform/bridge/errors'
import { listOf, oneOf, optional, type Read, recordOf, textOf } from '~/platform/bridge/json-fields'
import { readDisplay } from '~/signage/digital-signage/records'
import type { ScenarioStepContext } from '../../scenario'
import { tracesKey } from './traces-key'

/*
 * What a run has put on the server, and how this PC's display was before. It is kept on the device, since the window may be
 * loaded anew in the middle of a run.
 */

const readTrace = recordOf({
  run: textOf,
  kind: oneOf(['asset', 'playlist', 'display']),
  id: textOf,
  /** A display that was there before gets this back; any other trace is removed. */
  former: optional(readDisplay),
})
type Trace = Read<typeof readTrace>

const readTraces = () => listOf(readTrace)(readLocalList(tracesKey))
const storeTraces = (traces: readonly Trace[]) => void writeLocal(tracesKey, JSON.stringify(traces))

/** A run may begin while the one before still cleans up. */
const inTurn = createTurns()

export async function beginRun(context: ScenarioStepContext): Promise<void> {
  context.set('run', `${Date.now().toString(36)}-${Math.random().toString(36).slice(2)}`)
  await removeLeftovers()
}

/** Of a display only the first trace counts: by the next try it is no longer what it was before the run. */
export function noteTrace(context: ScenarioStepContext, { kind, id, former }: Omit<Trace, 'run'>): void {
  const run = textOf(context.get('run'))
  const traces = readTraces()
  if (run && !traces.some((trace) => trace.kind === kind && trace.id === id)) storeTraces([...traces, { run, kind, id, former }])
}

/** By now the next run may have begun. */
export function endRun(context: ScenarioStepContext): Promise<void> {
  return inTurn(() => removeTraces(readTraces().filter(({ run }) => run === context.get('run'))))
}

/** Removes what earlier runs have left. Scenarios run in the main window only, one at a time. */
export const removeLeftovers = (): Promise<void> => inTurn(() => removeTraces(readTraces()))

/** The display first, and an asset after the playlist that shows it. What fails is tried again when the window is next loaded. */
async function removeTraces(traces: readonly Trace[]): Promise<void> {
  for (const trace of traces.toReversed()) {
    try {
      await removeTrace(trace)
      storeTraces(readTraces().filter(({ kind, id }) => kind !== trace.kind || id !== trace.id))
    } catch (failure) {
      console.warn('[scenario-runner] signage clean-up', failure)
    }
  }
}

async function removeTrace({ kind, id, former }: Trace): Promise<void> {
  const { signageApi } = await import('~/signage/digital-signage/service')
  const remove = async (): Promise<unknown> => {
    if (kind === 'asset') return signageApi.archiveAsset(id)
    if (kind === 'playlist') return signageApi.archivePlaylist(id)
    if (!former) return signageApi.unregisterDisplay(id)
    const { name, orientation, assignment } = former
    return signageApi.updateDisplay(id, { name, orientation, assignment })
  }
  await remove().catch((failure) => {
    if (!isGone(failure)) throw failure
  })
}
