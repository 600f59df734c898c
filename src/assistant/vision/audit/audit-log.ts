import type { PluginContext } from '~/foundation/plugins/context'
import { booleanOf, listOf, numberOf, optional, orElse, type Read, recordOf, textOf } from '~/platform/bridge/json-fields'

/** A command that an outside agent sent. A line of its record that the host could not read comes as `_raw`. */
const readEntry = recordOf({
  at: optional(textOf),
  method: optional(textOf),
  id: optional(textOf),
  ok: optional(booleanOf),
  error: optional(textOf),
  _raw: optional(textOf),
})
export type AgentAuditEntry = Read<typeof readEntry>

const readAnswer = recordOf({
  ok: orElse(booleanOf, false),
  lines: listOf(readEntry),
  total: orElse(numberOf, 0),
  error: optional(textOf),
})

/** One without an outcome counts as a success. */
export const hasFailed = ({ ok }: AgentAuditEntry): boolean => ok === false

const mostEntries = 200

/** The latest commands, newest first, and how many there ever were. */
export async function readAuditLog(ctx: PluginContext): Promise<{ entries: AgentAuditEntry[]; total: number }> {
  const answer = readAnswer(await ctx.service('agent.read-audit', { lines: mostEntries }))
  if (!answer?.ok) throw new Error(answer?.error ?? 'unknown')
  return { entries: answer.lines.toReversed(), total: answer.total }
}
