/*
 * Reads the commands that other programs leave with the host and carries them out one at a time.
 * The method name picks an entry from a table, which passes the named arguments on by position to
 * the requests made for the actor `file-agent`. Whatever happens comes back as a plain result, so
 * the polling agent has something to write for each command it runs.
 */
import type { PluginContext } from '~/foundation/plugins/context'
import { entryOf } from '~/foundation/store/entry-of'
import { errorMessage } from '~/platform/bridge/errors'
import { type Fields, fieldsOf, idOf, listOf, orElse, type Read, recordOf } from '~/platform/bridge/json-fields'
import { agentRequests } from './requests'

/** What another program has left in the agent's folder. Only the host gives ids. */
const readCommand = recordOf({ id: idOf, method: orElse(idOf, ''), args: fieldsOf })
export const readCommands = listOf(readCommand)
/**
 * `args` may be left out here, and running the command then fills in an empty object.
 */
type AgentCommand = Pick<Read<typeof readCommand>, 'id' | 'method'> & { args?: Fields }

type AgentResult = { ok: true; method: string; result: unknown } | { ok: false; method: string; error: string }

type Method = (requests: ReturnType<typeof agentRequests>, args: Fields) => Promise<unknown>

const methods: Record<string, Method> = {
  next: (requests, { project_id, limit }) => requests.next({ project_id, limit }),
  listItems: (requests, { project_id, status }) => requests.listItems({ project_id, status }),
  getItem: (requests, { id }) => requests.getItem(id),
  listProjects: (requests) => requests.listProjects(),
  // The default stands in only for a missing progress. Null isn't replaced, so it reaches the
  // check in `requests.ts` and is refused.
  updateProgress: (requests, { id, progress = 0, note, pr }) => requests.updateProgress(id, progress, note, pr),
  setStatus: (requests, { id, status, note }) => requests.setStatus(id, status, note),
  addDecision: (requests, { id, text, ref }) => requests.addDecision(id, text, ref),
  setPriority: (requests, { id, priority }) => requests.setPriority(id, priority),
}

/** Carries out one command. A failure is part of its result. */
export async function runVisionAgentCommand(ctx: PluginContext, { method, args = {} }: AgentCommand): Promise<AgentResult> {
  // The name comes from outside, so it must match an entry of the table itself: `constructor` has
  // to end as an unknown method.
  const run = entryOf(methods, method)
  if (!run) return { ok: false, method, error: `unknown method: ${method}` }
  try {
    // The `await` has to stay inside the `try`. Returning the bare promise would let a rejection
    // escape instead of becoming an `ok: false` result.
    return { ok: true, method, result: await run(agentRequests(ctx, 'file-agent'), args) }
  } catch (failure) {
    return { ok: false, method, error: errorMessage(failure) }
  }
}
