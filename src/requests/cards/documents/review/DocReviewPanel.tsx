/*
 * Lets the requester see who has submitted, download submissions as a ZIP, judge them and close or
 * reopen the request. The review hook owns the loaded request and the calls that change it, while
 * this panel keeps the selection for the archive. Counts, roster and buttons are all derived from
 * the loaded request at each render, so a reload or a decision shows everywhere at once. Rows get
 * callbacks and hand their choices back up.
 */
import { Download, Inbox, ListChecks, Lock, LockOpen } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { formatDateTimeLong } from '~/foundation/format/time'
import { Button } from '~/foundation/kit/buttons/Button'
import { RefreshButton } from '~/foundation/kit/buttons/RefreshButton'
import { Checkbox } from '~/foundation/kit/choices/Checkbox'
import { toggled } from '~/foundation/kit/choices/toggled'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { Tag } from '~/foundation/kit/marks/Tag'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { Loading } from '~/foundation/kit/states/Loading'
import { ProgressBar } from '~/foundation/kit/states/ProgressBar'
import type { DocRequestDetail } from '~/platform/bridge/tool-records/request-cards'
import { submittedPercent } from '../doc-card-state'
import { DocRosterRow } from './DocRosterRow'
import { downloadSubmissionsZip } from './submissions-zip'
import { reviewDraftKey, useDocReview } from './use-doc-review'

/**
 * The panel loads the request itself from the id, so the caller needs no details to open it.
 */
interface DocReviewPanelProps {
  requestId: string
  onClose(): void
  /** Gets the request each time it was loaded or changed. */
  onChange(detail: DocRequestDetail): void
}

/** Who has handed in what, for the one who asked. */
export function DocReviewPanel({ requestId, onClose, onChange }: DocReviewPanelProps) {
  // The caller's onChange goes straight into the hook, which is how the card behind the panel
  // learns of changes.
  const { load, review, setStatus } = useDocReview(requestId, onChange)
  const request = load.data
  // Tags and not entries, so a tick still fits its person after a reload has brought new entry
  // objects. It is kept here because the toolbar needs it as well as the rows.
  const [selected, setSelected] = useState<string[]>([])
  // Takes the tags as an argument, so the buttons for selected and for all submissions share one
  // busy state and can't run side by side. Before the first load there are no submitters and
  // nothing is selected, so both are disabled while the title is missing.
  const zip = useAction((tags: string[]) => downloadSubmissionsZip({ id: requestId, title: request?.title ?? '' }, tags), {
    errorText: '다운로드 실패: ',
  })

  // Empty until the first load. The loading sign shows for that first load alone; a later refresh
  // leaves the current list in place.
  const roster = request?.roster ?? []
  // People who haven't submitted have nothing to pack, so neither "select all" nor the full
  // archive includes them.
  const submitters = roster.filter((entry) => entry.submitted).map((entry) => entry.tag)
  // The length check matters because every() is true for an empty list, which would tick the box
  // with nobody to select. With two submitters and one selected this is false, so a click selects
  // both; the next click clears the selection.
  const allSelected = submitters.length > 0 && submitters.every((tag) => selected.includes(tag))
  // Chooses between closing and reopening. It is also false before the request has loaded, which
  // is why the button stays disabled until then.
  const closed = request?.status === 'closed'
  return (
    <Modal
      open
      fromTop
      size={720}
      closeOnBackdrop={false}
      onClose={onClose}
      icon={<ListChecks size={18} />}
      title={request?.title || '문서 제출 현황'}
      description={request && <Terms request={request} />}
      bodyClassName="flex flex-col gap-2"
    >
      <div className="flex items-center gap-3">
        <div className="min-w-0 flex-1">{request && <Counts request={request} />}</div>
        <RefreshButton loading={load.isLoading} onClick={load.reload} />
      </div>
      <div className="flex flex-wrap items-center gap-2 border-line border-b pb-2">
        <Checkbox
          label="전체 선택"
          className="mr-1 narrow:w-full"
          checked={allSelected}
          disabled={submitters.length === 0}
          onChange={() => setSelected(allSelected ? [] : submitters)}
        />
        <Button size="small" disabled={selected.length === 0 || zip.isBusy} onClick={() => void zip.run(selected)}>
          선택 ZIP ({selected.length})
        </Button>
        <Button
          size="small"
          icon={<Download size={14} />}
          busy={zip.isBusy}
          disabled={submitters.length === 0}
          onClick={() => void zip.run(submitters)}
        >
          전체 ZIP
        </Button>
        <Button
          size="small"
          variant={closed ? 'secondary' : 'warning'}
          className="ml-auto"
          icon={closed ? <LockOpen size={14} /> : <Lock size={14} />}
          busy={setStatus.isBusy}
          disabled={!request}
          onClick={() => void setStatus.run(closed ? 'reopen' : 'close')}
        >
          {closed ? '다시 열기' : '마감'}
        </Button>
      </div>
      {roster.length > 0 ? (
        <ul aria-label="제출 대상" className="relative -mx-1 min-h-24 divide-y divide-well overflow-y-auto px-1">
          {roster.map((entry) => (
            <DocRosterRow
              key={entry.tag}
              entry={entry}
              draftKey={reviewDraftKey(requestId, entry.tag)}
              channelSlug={request?.channel_slug ?? null}
              selected={selected.includes(entry.tag)}
              onToggle={() => setSelected((tags) => toggled(tags, entry.tag))}
              onReview={(decision, comment) => review(entry, decision, comment)}
            />
          ))}
        </ul>
      ) : (
        <div className="h-40">
          {load.isLoading && !request ? <Loading /> : <EmptyState icon={<Inbox size={20} />} title="아직 제출 대상/제출물이 없습니다" />}
        </div>
      )}
    </Modal>
  )
}

/**
 * The line under the title. An open request names no number of people, as nobody in particular was
 * asked, and the due time is left out when there is none.
 */
function Terms({ request: { mode, counts, due_at, status } }: { request: DocRequestDetail }) {
  return (
    <span className="flex flex-wrap items-center gap-x-2">
      {mode === 'open' ? '자유 제출' : `대상 ${counts.total}명`}
      {due_at && ` · 마감 ${formatDateTimeLong(Date.parse(due_at))}`}
      {status === 'closed' ? (
        <Tag>
          <Lock size={12} /> 마감됨
        </Tag>
      ) : (
        <Tag tone="sky">
          <LockOpen size={12} /> 진행 중
        </Tag>
      )}
    </span>
  )
}

/**
 * Submitted, accepted and rejected counts make sense in both modes. The total, the missing ones
 * and the bar need a fixed list of people, so they appear for assigned requests alone. With 3 of 4
 * submitted it shows "3 / 4" and a bar at 75.
 */
function Counts({ request: { mode, counts } }: { request: DocRequestDetail }) {
  const isAssigned = mode === 'assigned'
  return (
    <>
      <p className="flex flex-wrap gap-x-4 font-medium">
        <span className="text-ink">
          제출 {counts.submitted}
          {isAssigned && ` / ${counts.total}`}
        </span>
        <span className="text-emerald-700">승인 {counts.accepted}</span>
        <span className="text-rose-700">반려 {counts.rejected}</span>
        {isAssigned && <span className="text-muted">미제출 {counts.pending}</span>}
      </p>
      {isAssigned && counts.total > 0 && (
        <ProgressBar label="제출률" value={submittedPercent(counts.submitted, counts.total)} className="my-1.5" />
      )}
    </>
  )
}
