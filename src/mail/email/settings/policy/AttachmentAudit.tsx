/*
 * Unfolds a log of attachment accesses below a button. Nothing is loaded until the button is
 * pressed: opening gives the loader its key, and the answer passes through the entry reader into
 * one line per access. Each line picks its icon and colour from a table by the policy's decision.
 * Loading, failure and an empty log each have their own display inside the same box.
 */
import { ShieldCheck, ShieldOff, TriangleAlert } from 'lucide-react'
import { useState } from 'react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { useLoad } from '~/foundation/async/use-load'
import { classes } from '~/foundation/kit/classes'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { Loading } from '~/foundation/kit/states/Loading'
import { fieldOf, listOf } from '~/platform/bridge/json-fields'
import { type AttachmentAuditEntry, readAttachmentAuditEntry } from '~/platform/bridge/tool-records/mail-settings'
import { mailApi } from '../../service'

/**
 * Asks for 50 entries and reads the list out of the answer's "audit" field, entry by entry.
 */
const listAudit = async () => fieldOf('audit', listOf(readAttachmentAuditEntry))(await mailApi().admin.getAttachmentAudit(50))

/** Who reached for which attachment lately, and what the policy decided. It is fetched once, when it is opened. */
export function AttachmentAudit() {
  const [isOpen, setOpen] = useState(false)
  // The null key holds the request back while the log is closed. Since the button can only open,
  // the key changes a single time and the log stays in view until the component goes.
  const load = useLoad(isOpen ? 'attachment-audit' : null, listAudit)
  return (
    <>
      <button
        type="button"
        aria-expanded={isOpen}
        className="self-start text-accent-ink text-small hover:underline narrow:min-h-11"
        onClick={() => setOpen(true)}
      >
        {isOpen ? '최근 첨부 접근 기록' : '최근 첨부 접근 기록 보기 ▾'}
      </button>
      {isOpen && (
        <div className="max-h-44 overflow-y-auto rounded-8 border border-line text-small">
          {load.isLoading && <Loading />}
          <LoadFailure load={load} />
          {load.data?.length === 0 && <p className="p-3 text-center text-muted">기록 없음</p>}
          <ul className="divide-y divide-line">
            {load.data?.map((entry, place) => (
              <AuditLine key={place} entry={entry} />
            ))}
          </ul>
        </div>
      )}
    </>
  )
}

/**
 * The row has a fixed height, so user, file name and virus are cut off when too long, and their
 * tooltips carry the full text. The virus name appears only where the entry has one, next to the
 * icon for the decision.
 */
function AuditLine({ entry }: { entry: AttachmentAuditEntry }) {
  const { decision, user_tag, filename, action, virus } = entry
  return (
    <li className="flex h-8 items-center gap-2 px-3">
      <AttachmentDecisionIcon decision={decision} />
      <span className="w-24 shrink-0 truncate text-soft" {...tooltip(user_tag)}>
        {user_tag}
      </span>
      <span className="flex-1 truncate text-ink" {...tooltip(filename)}>
        {filename || '(이름 없음)'}
      </span>
      <span className="shrink-0 text-muted">{action}</span>
      {virus && (
        <span className="max-w-28 truncate text-rose-700" {...tooltip(virus)}>
          {virus}
        </span>
      )}
    </li>
  )
}

/**
 * Kept apart from the map because it also serves as the fallback for decisions without an entry
 * there.
 */
const allowedMark = { Icon: ShieldCheck, color: 'text-emerald-600', name: '허용' }
/**
 * The keys are the decision strings as they come in the entries. Two of them share icon and
 * colour, so the spoken name is what tells 'virus' from 'block'.
 */
const marks = new Map([
  ['virus', { Icon: TriangleAlert, color: 'text-rose-600', name: '바이러스' }],
  ['block', { Icon: TriangleAlert, color: 'text-rose-600', name: '차단' }],
  ['scan-error', { Icon: ShieldOff, color: 'text-amber-600', name: '검사 오류' }],
  ['warn', { Icon: TriangleAlert, color: 'text-amber-500', name: '주의' }],
])

/**
 * A new kind of decision needs its own entry in marks, or it is drawn with allowedMark. The name
 * goes into aria-label, as the icon is the line's only statement of the decision.
 */
function AttachmentDecisionIcon({ decision }: { decision: string }) {
  const { Icon, color, name } = marks.get(decision) ?? allowedMark
  return <Icon size={14} role="img" aria-label={name} className={classes('shrink-0', color)} />
}
