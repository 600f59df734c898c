/*
 * Lists the candidates of a message as cards and carries out their two actions. Both go to the
 * server first and touch the candidate store and the typed draft only after it has agreed, so a
 * failure leaves the card and its text in place. The busy states of both actions are joined and
 * handed to all the cards.
 */
import { useAction } from '~/foundation/async/use-action'
import { endDraft } from '~/foundation/drafts/drafts'
import { requireReadFields } from '~/foundation/kit/fields/unread-fields'
import { toast } from '~/foundation/toast/toast'
import type { CalendarCandidate, EditedCandidateDraft } from '~/platform/bridge/tool-records/calendar-candidates'
import { hideCandidate, replaceCandidate } from '../candidate-store'
import { candidateService } from '../service'
import { CalendarCandidateCard } from './CalendarCandidateCard'
import { cardDraftKey } from './card-form'

/** After a refusal the card shows what has become of its candidate: a colleague may have registered it first. */
async function register(messageId: string, id: string, draft: EditedCandidateDraft | undefined): Promise<void> {
  try {
    replaceCandidate(messageId, id, await candidateService.save(id, draft))
  } catch (refusal) {
    // If this second request fails too, the list is empty, nothing is replaced and the first
    // refusal is still the one reported.
    const current = await candidateService.byMessage(messageId).catch(() => [])
    // Brings the message's other cards up to date as well; replaceCandidate swaps only ids already
    // in the list, so no new card appears.
    for (const candidate of current) replaceCandidate(messageId, candidate.id, candidate)
    // Thrown on so that the save action stops before it ends the draft and shows the success
    // toast.
    throw refusal
  }
}

/** The cards of one message; one of them at a time is registered or ignored. */
export function CandidateCards({ messageId, candidates }: { messageId: string; candidates: CalendarCandidate[] }) {
  const save = useAction(
    async (id: string, draft?: EditedCandidateDraft) => {
      // Runs before anything is sent. With the fields closed there is no draft, and the candidate
      // is saved as the server has it.
      if (draft) requireReadFields()
      await register(messageId, id, draft)
      endDraft(cardDraftKey(id))
      toast('캘린더에 일정을 등록했습니다.', 'success')
    },
    { errorText: '일정 등록 실패: ' },
  )
  const dismiss = useAction(
    async (candidate: CalendarCandidate) => {
      await candidateService.dismiss(candidate.id)
      endDraft(cardDraftKey(candidate.id))
      hideCandidate(messageId, candidate)
    },
    { errorText: '일정 후보 숨김 실패: ' },
  )
  return candidates.map((candidate) => (
    <CalendarCandidateCard
      key={candidate.id}
      candidate={candidate}
      busy={save.isBusy || dismiss.isBusy}
      onSave={(id, draft) => void save.run(id, draft)}
      onDismiss={() => void dismiss.run(candidate)}
    />
  ))
}
