/*
 * Shows the approval documents of one box at a time, and opens a document or the form for a draft
 * on top of the list. The box and limit in state decide what is loaded, and each result carries
 * the box and limit it was asked with, so that rows are matched to the box now selected. A poll,
 * the approvalsChanged signal and the refresh button renew list and counts together. A command's
 * opening argument leads either to the form or to a box, and a change made in a dialog is
 * announced to listeners before this view reloads.
 */
import { Inbox, Plus } from 'lucide-react'
import { useState } from 'react'
import { usePolling } from '~/foundation/async/polling'
import { useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { readDraft } from '~/foundation/drafts/drafts'
import { useDraft } from '~/foundation/drafts/use-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { RefreshButton } from '~/foundation/kit/buttons/RefreshButton'
import { classes } from '~/foundation/kit/classes'
import { ListRow } from '~/foundation/kit/lists/ListRow'
import { Tag } from '~/foundation/kit/marks/Tag'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { ErrorState } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import type { PluginContext } from '~/foundation/plugins/context'
import { useOpeningArgument } from '~/foundation/plugins/open-plugin'
import { errorMessage } from '~/platform/bridge/errors'
import { fieldsOf, oneOf } from '~/platform/bridge/json-fields'
import { type ApprovalBox, type ApprovalDocument, approvalBoxes } from '~/platform/bridge/tool-records/approvals'
import { ApprovalDetail } from './ApprovalDetail'
import { keptDraftKey, newDraftKey } from './draft/draft-form'
import { NewDraftForm } from './draft/NewDraftForm'
import { approvalBoxLabels, drafterName, formatListTime } from './labels'
import { StatusBadge } from './StatusBadge'
import { approvalsChanged, countDocuments, listDocuments, pageOfDocuments } from './service'

const pluginId = 'approval'

/** No event tells of what colleagues submit or decide. */
const refreshEveryMs = 90_000

/** What the form was opened with: the sentence of a command, or a kept draft. */
interface OpenForm {
  /**
   * Also serves as the React key of the form, so another draft mounts a fresh form instead of
   * reusing the state of the one before.
   */
  draftKey: string
  aiText?: string
  document?: ApprovalDocument
}

/**
 * Holds which box, form and document are open; the dialogs report back through callbacks and
 * change none of this themselves.
 */
export function ApprovalsView({ ctx }: { ctx: PluginContext }) {
  const [{ box, limit }, setAsked] = useState<{ box: ApprovalBox; limit: number }>({ box: 'pending', limit: pageOfDocuments })
  // Choosing the open box again returns the same state, so the rows reached with "더 보기" stay.
  // Another box starts again at one page.
  const openBox = (next: ApprovalBox) => setAsked((asked) => (next === asked.box ? asked : { box: next, limit: pageOfDocuments }))
  const [form, setForm] = useState<OpenForm | null>(null)
  const [openId, setOpenId] = useState<string | null>(null)
  const [lastSentence, setLastSentence] = useDraft('approval-last-sentence', '')
  /** Goes on with what was left half-written after the last command. */
  const openNew = () => {
    // The key is derived from the last command's sentence. If no draft is kept under it, the form
    // opens under the key of the empty sentence, which is also where a draft begun without a
    // command is found again.
    const leftKey = newDraftKey(lastSentence)
    setForm({ draftKey: readDraft(leftKey) === undefined ? newDraftKey('') : leftKey })
  }
  // The "/결재" command asks for a draft from its text, or for a box.
  useOpeningArgument(pluginId, (arg) => {
    // Renamed because openBox is already the function that switches boxes.
    const { aiText, openBox: named } = fieldsOf(arg)
    // A text wins over a box, and an empty text still opens the form. A box name that is not known
    // falls back to the current box, which changes nothing.
    if (typeof aiText === 'string') {
      setLastSentence(aiText)
      setForm({ draftKey: newDraftKey(aiText), aiText })
    } else openBox(oneOf(approvalBoxes)(named) ?? box)
  })

  const counts = useLoad('counts', countDocuments)
  // The limit is part of what is asked, so "더 보기" loads the longer list from its start instead of
  // appending a page. Meanwhile keepPrevious leaves the shorter list standing.
  const list = useLoad({ box, limit }, async (asked) => ({ ...asked, documents: await listDocuments(asked.box, asked.limit) }), {
    keepPrevious: true,
    onFailure: (failure) => ctx.notify(`목록 조회 실패: ${errorMessage(failure)}`, 'error'),
  })
  // While a box loads, those of the one before must not stand under its name.
  const shown = list.error === undefined && list.data?.box === box ? list.data : undefined
  const documents = shown?.documents ?? []
  // A full page suggests that more may follow: 50 rows for a limit of 50 offer the button, 60 rows
  // for a limit of 100 do not. The limit compared is that of the rows on show; with the one just
  // asked for, the button would vanish while the next page loads.
  const mayHaveMore = shown !== undefined && documents.length >= shown.limit
  const refresh = () => void Promise.all([list.reload(), counts.reload()])
  const refreshSilently = () => Promise.all([list.refresh(), counts.refresh()])
  usePolling(refreshSilently, refreshEveryMs)
  useSubscription(approvalsChanged.listen, refreshSilently)
  // Runs after a dialog has changed something, since the document may have moved to another box
  // and both the rows and the counts depend on that.
  const onChanged = () => {
    approvalsChanged.send()
    refresh()
  }

  return (
    <div className="@container h-full">
      <div className="flex h-full @max-xl:flex-col border-line border-t">
        <div className="flex @max-xl:w-auto w-48 shrink-0 flex-col gap-2 border-line @max-xl:border-r-0 border-r @max-xl:border-b p-3 narrow:px-4">
          <Button variant="primary" icon={<Plus size={14} />} onClick={openNew}>
            새 기안
          </Button>
          <Boxes selected={box} counts={counts.data} onSelect={openBox} />
        </div>
        <section aria-label={approvalBoxLabels[box]} className="flex min-h-0 min-w-0 flex-1 flex-col">
          <header className="flex h-11 shrink-0 items-center justify-between pr-3 pl-5 narrow:pl-4">
            <h3 className="font-semibold text-ink">{approvalBoxLabels[box]}</h3>
            <RefreshButton loading={list.isLoading} onClick={refresh} />
          </header>
          <div className="flex min-h-0 flex-1 flex-col overflow-y-auto pb-2">
            {documents.map((document) => (
              <DocumentRow key={document._id} document={document} onOpen={() => setOpenId(document._id)} />
            ))}
            {list.error !== undefined && <ErrorState title="문서를 불러오지 못했습니다" onRetry={refresh} />}
            {list.error === undefined &&
              documents.length === 0 &&
              (list.isLoading ? <Loading /> : <EmptyState icon={<Inbox size={20} />} title="문서가 없습니다" />)}
            {mayHaveMore && (
              <Button
                className="mx-auto my-2 shrink-0"
                busy={list.isLoading}
                onClick={() => setAsked({ box, limit: limit + pageOfDocuments })}
              >
                더 보기
              </Button>
            )}
          </div>
        </section>
      </div>
      {form && (
        <NewDraftForm
          key={form.draftKey}
          ctx={ctx}
          draftKey={form.draftKey}
          initialAiText={form.aiText}
          document={form.document}
          onClose={() => setForm(null)}
          onDone={() => {
            // Closes only the form that this answer belongs to. If another has been opened in the
            // meantime, it stays, while list and counts are still renewed.
            setForm((open) => (open === form ? null : open))
            onChanged()
          }}
        />
      )}
      {openId && (
        <ApprovalDetail
          key={openId}
          ctx={ctx}
          id={openId}
          onClose={() => setOpenId((open) => (open === openId ? null : open))}
          onChanged={onChanged}
          onEdit={(document) => {
            // The document gives way to the form, which gets a key made from the document's id,
            // apart from the keys of new drafts.
            setOpenId(null)
            setForm({ draftKey: keptDraftKey(document._id), document })
          }}
        />
      )}
    </div>
  )
}

interface BoxesProps {
  selected: ApprovalBox
  counts: Record<string, number> | undefined
  onSelect(box: ApprovalBox): void
}

/**
 * The count is an extra: a box can be chosen before the counts have arrived or when they fail.
 */
function Boxes({ selected, counts, onSelect }: BoxesProps) {
  return (
    <nav aria-label="결재함" className="grid @max-xl:grid-cols-3 gap-0.5">
      {approvalBoxes.map((box) => {
        // Counts not yet loaded, or a box missing from them, count as 0, and 0 shows no tag.
        const count = counts?.[box] ?? 0
        return (
          <button
            key={box}
            type="button"
            aria-current={box === selected || undefined}
            onClick={() => onSelect(box)}
            className={classes(
              'flex h-7.5 items-center @max-xl:justify-start justify-between gap-1.5 rounded-6 px-2 transition-colors narrow:h-11',
              box === selected ? 'bg-accent-tint font-semibold text-accent-ink' : 'text-soft hover:bg-hover',
            )}
          >
            {approvalBoxLabels[box]}
            {count > 0 && <Tag tone={box === 'pending' ? 'amber' : 'slate'}>{count}</Tag>}
          </button>
        )
      })}
    </nav>
  )
}

/**
 * The time is that of submission; a document without one shows when it was last updated.
 */
function DocumentRow({ document, onOpen }: { document: ApprovalDocument; onOpen(): void }) {
  return (
    <ListRow
      twoLines
      className="shrink-0"
      onClick={onOpen}
      startElement={<StatusBadge status={document.status} />}
      title={
        <span title={document.title} className="font-medium text-ink">
          {document.title}
        </span>
      }
      metaElements={[`${document.doc_no} · ${drafterName(document)}`]}
      endElement={<span className="shrink-0 text-muted text-small">{formatListTime(document.submitted_at ?? document.updatedAt)}</span>}
    />
  )
}
