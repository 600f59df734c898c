/*
 * Shows one approval document in a dialog, with the buttons that the user's role and the
 * document's status allow. `offeredActions` picks names from the `actions` table, and `act` takes
 * the clicked one through its checks, the call to the host, the notice and a reload. The typed
 * comment is a draft that lasts until an action succeeds. A signal from `approvalsChanged`
 * refreshes the document while it is open.
 */
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { readDraft } from '~/foundation/drafts/drafts'
import { useDraft } from '~/foundation/drafts/use-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { TextField } from '~/foundation/kit/fields/TextField'
import { Loading } from '~/foundation/kit/states/Loading'
import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'
import { hostPart } from '~/platform/bridge/host-part'
import type { ApprovalDocument } from '~/platform/bridge/tool-records/approvals'
import { ApprovalDialogFrame } from './ApprovalDialogFrame'
import { keptDraftKey } from './draft/draft-form'
import { drafterWithTag, formatApprovalTime } from './labels'
import { StepGroups } from './line/StepGroups'
import { StatusBadge } from './StatusBadge'
import { approvalsChanged, getDocument } from './service'

/**
 * Keeps all that differs between the actions in one place; the buttons and `act` read it by name.
 * A new action also needs a case in `offeredActions`, or it is not shown.
 */
const actions = {
  approve: {
    label: '승인',
    variant: 'primary',
    done: '승인했습니다',
    // The comment is optional here, so an empty one is left out. `reject` passes its comment on as
    // it is, because `act` has stopped an empty one before.
    send: (id: string, comment: string) => hostPart('approvals').approve(id, comment || undefined),
  },
  reject: {
    label: '반려',
    variant: 'plain-danger',
    done: '반려했습니다',
    send: (id: string, comment: string) => hostPart('approvals').reject(id, comment),
  },
  submit: { label: '상신', variant: 'primary', done: '상신했습니다', send: (id: string) => hostPart('approvals').submit(id) },
  remove: { label: '삭제', variant: 'plain-danger', done: '삭제했습니다', send: (id: string) => hostPart('approvals').remove(id) },
  cancel: { label: '회수', variant: 'secondary', done: '회수했습니다', send: (id: string) => hostPart('approvals').cancel(id) },
} as const

type ActionName = keyof typeof actions

/**
 * The order is that of the buttons from left to right. Other pairs of role and status give an
 * empty list, and with it no footer: a drafter whose document is neither a draft nor pending can
 * only read it.
 */
function offeredActions({ my_role, status }: ApprovalDocument): ActionName[] {
  if (my_role === 'current_approver' && status === 'pending') return ['reject', 'approve']
  if (my_role === 'drafter' && status === 'draft') return ['remove', 'submit']
  return my_role === 'drafter' && status === 'pending' ? ['cancel'] : []
}

interface ApprovalDetailProps {
  ctx: PluginContext
  id: string
  onClose(): void
  /**
   * Called after each action that succeeded, before the dialog reloads or closes.
   */
  onChanged(): void
  /** Goes on with a document that was kept as a draft. */
  onEdit(document: ApprovalDocument): void
}

export function ApprovalDetail({ ctx, id, onClose, onChanged, onEdit }: ApprovalDetailProps) {
  // The id in the key keeps a comment typed for one document from turning up in another.
  const [comment, setComment, endComment] = useDraft(`approval-comment:${id}`, '')
  const {
    data: document,
    isLoading,
    reload,
    refresh,
  } = useLoad(id, getDocument, {
    // With no document there is nothing to act on, so a failed load is reported and the dialog
    // closes.
    onFailure(failure) {
      ctx.notify(`조회 실패: ${errorMessage(failure)}`, 'error')
      onClose()
    },
  })
  useSubscription(approvalsChanged.listen, refresh)
  const act = useAction(
    async (name: ActionName) => {
      // Spaces alone are no reason: they trim to an empty text, and nothing is sent.
      if (name === 'reject' && !comment.trim()) return ctx.notify('반려 사유를 입력하세요', 'warn')
      // The document would go without the changes that its form has kept.
      if (name === 'submit' && document && readDraft(keptDraftKey(id)) !== undefined) return onEdit(document)
      // If this throws, nothing below runs: the comment stays, the dialog stays open and
      // `onChanged` is not called. Actions without a comment ignore the second argument.
      await actions[name].send(id, comment.trim())
      // Gets the comment untrimmed, as the field held it, and only after the host accepted the
      // action.
      endComment(comment)
      ctx.notify(actions[name].done, 'success')
      onChanged()
      // A removed document can't be loaded again. After the others the reload brings the new
      // status and thereby other buttons: once a draft is pending, its drafter gets `cancel` in
      // place of `remove` and `submit`.
      if (name === 'remove') onClose()
      else await reload()
    },
    { errorText: '처리 실패: ', errorTitle: ctx.manifest.name },
  )
  // Empty until the document is there, so no button shows before role and status are known.
  const offered = document ? offeredActions(document) : []

  return (
    <ApprovalDialogFrame
      onClose={onClose}
      title={
        <span className="flex items-center gap-2">
          {document && <StatusBadge status={document.status} />}
          <span className="min-w-0">{document?.title ?? '문서'}</span>
        </span>
      }
      footer={
        offered.length > 0 && (
          <>
            {offered.includes('approve') && (
              <TextField
                aria-label="의견"
                placeholder="의견 (반려 시 필수)"
                className="min-w-0 flex-1"
                value={comment}
                onChange={(event) => setComment(event.target.value)}
              />
            )}
            {document && offered.includes('submit') && (
              <Button disabled={act.isBusy} onClick={() => onEdit(document)}>
                수정
              </Button>
            )}
            {offered.map((name) => (
              <Button key={name} variant={actions[name].variant} disabled={act.isBusy} onClick={() => act.run(name)}>
                {actions[name].label}
              </Button>
            ))}
          </>
        )
      }
    >
      {document && !isLoading ? (
        <DocumentBody document={document} />
      ) : (
        <div className="flex h-60 flex-col">
          <Loading />
        </div>
      )}
    </ApprovalDialogFrame>
  )
}

/**
 * Fields are keyed by their place, so two with the same label don't collide. An empty value shows
 * as a dash, and a reference without a name by its tag.
 */
function DocumentBody({ document }: { document: ApprovalDocument }) {
  const { doc_no, submitted_at, fields, steps, references } = document
  return (
    <>
      <p className="flex flex-wrap gap-x-4 text-muted text-small">
        <span>문서번호: {doc_no}</span>
        <span>기안자: {drafterWithTag(document)}</span>
        {submitted_at && <span>상신: {formatApprovalTime(submitted_at)}</span>}
      </p>
      <table className="w-full table-fixed">
        <tbody>
          {fields.map(({ label, value }, place) => (
            <tr key={place} className="border-line border-y align-top">
              <th scope="row" className="w-28 py-2 pr-3 text-left font-normal text-muted">
                {label}
              </th>
              <td className="whitespace-pre-wrap py-2 text-ink">{value || '-'}</td>
            </tr>
          ))}
        </tbody>
      </table>
      <StepGroups steps={steps} />
      {references.length > 0 && (
        <p className="text-small text-soft">수신참조: {references.map(({ name, tag }) => name || tag).join(', ')}</p>
      )}
    </>
  )
}
