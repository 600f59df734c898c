/*
 * Loads the audit records of one entry and lists them with a coloured label, the actor and the
 * time. Loading and failure are left to Loaded, so the code here deals only with records that have
 * arrived. Each row sits in its own boundary, keyed by the record's id.
 */
import { Loaded } from '~/foundation/async/Loaded'
import { useLoad } from '~/foundation/async/use-load'
import { formatDateTimeLong } from '~/foundation/format/time'
import { Tag } from '~/foundation/kit/marks/Tag'
import { RowBoundary } from '~/foundation/kit/states/RowBoundary'
import type { VaultAuditRecord } from '~/platform/bridge/tool-records/passwords'
import { vaultFailureText } from '../../failure-text'
import { listAudit, mostAuditRecords } from '../../service'
import { auditLabelOf } from './audit-labels'

/** What happened to an entry, as the vault service keeps it. */
export function VaultAuditList({ entryId }: { entryId: string }) {
  // The entry's id is the key of the load and also what listAudit is given. The function is passed
  // by reference, so it is the same one on every render.
  const audit = useLoad(entryId, listAudit, { errorText: vaultFailureText })
  // An empty list gets a text of its own. The notice at the end depends on the count alone: it
  // appears when as many records arrived as mostAuditRecords, since older ones may then have been
  // left out.
  return (
    <Loaded load={audit}>
      {(records) =>
        records.length > 0 ? (
          <ul aria-label="감사 로그" className="divide-y divide-line">
            {records.map((record) => (
              <RowBoundary key={record._id} as="li" record={record}>
                <AuditRow record={record} />
              </RowBoundary>
            ))}
            {records.length === mostAuditRecords && <li className="py-3 text-center text-muted">{mostAuditRecords}건까지만 표시됩니다.</li>}
          </ul>
        ) : (
          <p className="py-6 text-center text-muted">기록 없음</p>
        )
      }
    </Loaded>
  )
}

/**
 * The actor's id stands in for an empty name. A record without a time simply has no time element,
 * as Date.parse would otherwise yield NaN for the formatter.
 */
function AuditRow({ record }: { record: VaultAuditRecord }) {
  const { action, actorName, actorId, meta, createdAt } = record
  // An action without an entry in the table still gets a label, namely its raw name, so this never
  // comes back empty.
  const { label, colors } = auditLabelOf(action)
  return (
    <li className="flex min-h-9 items-center gap-3 py-1.5">
      <span className="w-22 shrink-0">
        <Tag colors={colors}>{label}</Tag>
      </span>
      <span className="min-w-0 flex-1 truncate text-ink">
        {actorName || actorId}
        {meta.adminAccess && <span className="text-muted"> [admin]</span>}
      </span>
      {createdAt && <time className="shrink-0 text-muted text-small">{formatDateTimeLong(Date.parse(createdAt))}</time>}
    </li>
  )
}
