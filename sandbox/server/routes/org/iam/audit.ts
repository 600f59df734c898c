/*
 * Answers the audit log to those with console access, as JSON or as a CSV download. Both forms
 * share one filtered list, turned round so that the latest entry comes first.
 */
import { auditOf } from '../../../company/audit'
import type { Context } from '../../../context'
import { sendCsv } from '../../../csv'
import { limitOf } from '../../../request-fields'
import { isoTime } from '../../../world/iso-time'
import type { IamRouter } from './router'

/**
 * Sets both the CSV header and the order of the cells in each row, so the two cannot drift apart.
 */
const columns = ['at', 'actor', 'action', 'target_type', 'target_id', 'note'] as const
/** Spreadsheets take a file for UTF-8 only with it. */
export function auditRoutes({ read }: IamRouter, { world }: Context): void {
  read('/audit', 'console', async ({ query }, reply) => {
    const logs = (await auditOf(world))
      .filter(({ action }) => !query.action || action === query.action)
      .map((entry) => ({ ...entry, at: isoTime(entry.at) }))
      .reverse()
    // Only the JSON answer is cut to a limit; the CSV carries every entry that passed the action
    // filter.
    if (query.format !== 'csv') return { logs: logs.slice(0, limitOf(query.limit, 100)) }
    return sendCsv(reply, [columns, ...logs.map((entry) => columns.map((column) => entry[column]))])
  })
}
