import { useRef } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { endDraft } from '~/foundation/drafts/drafts'
import { isSame } from '~/foundation/edits/changed-fields'
import { toast } from '~/foundation/toast/toast'
import { errorMessage } from '~/platform/bridge/errors'
import type { DocRequestDetail, DocRosterEntry, ReviewDecision } from '~/platform/bridge/tool-records/request-cards'
import { getDocRequest, reviewSubmission, setDocRequestStatus } from '../../service'

export const reviewDraftKey = (requestId: string, tag: string) => `doc-review:${requestId}:${tag}`

/** A request as its requester works on it. Every change is answered with the whole request, which replaces the one held. */
export function useDocReview(requestId: string, onChange: (detail: DocRequestDetail) => void) {
  const load = useLoad(requestId, getDocRequest, { onLoaded: onChange, onFailure: (failure) => toast(errorMessage(failure), 'error') })
  const changes = useRef({ sent: 0, shown: 0 })

  /** Rows are decided side by side, and an earlier answer doesn't know of a later decision. */
  async function show(change: Promise<DocRequestDetail>): Promise<DocRequestDetail> {
    changes.current.sent += 1
    const turn = changes.current.sent
    const detail = await change
    if (turn > changes.current.shown) {
      changes.current.shown = turn
      load.setData(detail)
      onChange(detail)
    }
    return detail
  }

  /** Decides what the row shows, or else shows what was handed in since. */
  async function review({ tag, submission }: DocRosterEntry, decision: ReviewDecision, comment: string): Promise<void> {
    const current = await getDocRequest(requestId)
    if (!isSame(submission, current.roster.find((entry) => entry.tag === tag)?.submission)) {
      load.setData(current)
      onChange(current)
      toast('그사이 제출물이 바뀌었습니다. 바뀐 내용을 확인한 뒤 다시 결정하세요.', 'warn')
      return
    }
    await show(reviewSubmission(requestId, tag, decision, comment))
    endDraft(reviewDraftKey(requestId, tag))
    toast(decision === 'accepted' ? '승인 처리했습니다' : '반려 처리했습니다', 'success')
  }

  const setStatus = useAction(async (action: 'close' | 'reopen') => {
    const { status } = await show(setDocRequestStatus(requestId, action))
    toast(status === 'closed' ? '요청을 마감했습니다' : '요청을 다시 열었습니다', 'success')
  })

  return { load, review, setStatus }
}
