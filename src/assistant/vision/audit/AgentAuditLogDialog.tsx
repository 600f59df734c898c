/*
 * Shows the host's record of agent commands in a modal. One load feeds the counts in the
 * description and header as well as the list below them. The list chooses between a waiting note,
 * an error note, an empty note and the rows. The refresh button runs the same load again, and the
 * last entries that came still feed the counts if that attempt fails.
 */
import { CircleCheck, CircleX } from 'lucide-react'
import type { ReactNode } from 'react'
import { type Load, useLoad } from '~/foundation/async/use-load'
import { twoDigits } from '~/foundation/dates/local-days'
import { formatDateTimeNumeric } from '~/foundation/format/time'
import { RefreshButton } from '~/foundation/kit/buttons/RefreshButton'
import { classes } from '~/foundation/kit/classes'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import type { PluginContext } from '~/foundation/plugins/context'
import { type AgentAuditEntry, hasFailed, readAuditLog } from './audit-log'

interface AgentAuditLogDialogProps {
  ctx: PluginContext
  onClose(): void
}

/** The latest commands of outside agents, as the desktop host recorded them. */
export function AgentAuditLogDialog({ ctx, onClose }: AgentAuditLogDialogProps) {
  const log = useLoad('audit', () => readAuditLog(ctx))
  // Before the first answer there is no data, so the description reads 0 of 0 while the note in
  // the list tells what is going on.
  const { entries, total } = log.data ?? { entries: [], total: 0 }
  // Counted over the loaded entries, not over `total`, so successes and failures add up to the
  // first number of the description. A line that could not be read has no `ok` and falls among the
  // successes.
  const failures = entries.filter(hasFailed).length
  return (
    <Modal
      open
      size={680}
      title="File Agent — Audit Log"
      description={`최근 ${entries.length} / 전체 ${total}건`}
      onClose={onClose}
      bodyClassName="flex flex-col gap-2"
    >
      <div className="flex items-center gap-3 font-medium text-small">
        <span className="text-emerald-700">성공 {entries.length - failures}</span>
        {failures > 0 && <span className="text-rose-700">실패 {failures}</span>}
        <RefreshButton loading={log.isLoading} onClick={log.reload} className="ml-auto" />
      </div>
      <div className="h-[calc(48*var(--vh))] min-h-40 overflow-y-auto rounded-8 border border-line">
        <Entries log={log} entries={entries} />
      </div>
    </Modal>
  )
}

function Entries({ log, entries }: { log: Load<unknown>; entries: AgentAuditEntry[] }) {
  // The waiting note is for an empty list only. During a refresh the rows already there are not
  // replaced by it.
  if (log.isLoading && entries.length === 0) return <Note>불러오는 중…</Note>
  // This stands before the check for an empty list, or a first load that failed would be told as a
  // log without records.
  if (log.error !== undefined) return <Note className="text-rose-700">로드 실패: {log.error}</Note>
  if (entries.length === 0) return <Note>audit 기록 없음 — File Agent 가 아직 명령을 처리하지 않았습니다.</Note>
  return (
    <ul className="divide-y divide-line">
      {entries.map((entry, place) => (
        <EntryRow key={place} entry={entry} />
      ))}
    </ul>
  )
}

function Note({ className = 'text-muted', children }: { className?: string; children: ReactNode }) {
  return <p className={classes('grid h-full place-content-center p-6 text-center', className)}>{children}</p>
}

/** "3. 5. 오전 09:05:07" */
function timeOf(text: string | undefined): string {
  // A missing time becomes '' and fails to parse, which gives '?'. Text that is no date is shown
  // as it came.
  const ms = Date.parse(text ?? '')
  if (Number.isNaN(ms)) return text ?? '?'
  // The seconds are added by hand, in local time: second 7 gives ":07" at the end.
  return `${formatDateTimeNumeric(ms)}:${twoDigits(new Date(ms).getSeconds())}`
}

function EntryRow({ entry }: { entry: AgentAuditEntry }) {
  // An entry with nothing but `_raw` shows '?' for both time and method, and its raw text where
  // the id would stand.
  const { at, method = '?', id, error, _raw } = entry
  return (
    <li className="px-3 py-2 text-small">
      <div className="flex items-center gap-2">
        {hasFailed(entry) ? (
          <CircleX size={14} role="img" aria-label="실패" className="text-rose-600" />
        ) : (
          <CircleCheck size={14} role="img" aria-label="성공" className="text-emerald-600" />
        )}
        <span className="w-36 shrink-0 text-muted">{timeOf(at)}</span>
        <span className="shrink-0 font-medium font-mono text-ink">{method}</span>
        <span className="min-w-0 truncate font-mono text-muted">{id ?? _raw}</span>
      </div>
      {error && <p className="pl-5.5 text-rose-700">{error}</p>}
    </li>
  )
}
