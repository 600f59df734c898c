import { useAppStore } from '~/foundation/store/app-store'
import { errorMessage } from '~/platform/bridge/errors'
import { hostPart } from '~/platform/bridge/host-part'

export const summaryFailedText = '요약에 실패했습니다.'

/** Asks for a summary that everybody in the channel will see. Gives the text of what went wrong, if anything did. */
export async function requestMailSummary(cardId: string): Promise<string | undefined> {
  const { applyMailCardSummary } = useAppStore.getState()
  // The finished summary may arrive before the answer that only promises it.
  let arrived = false
  const unsubscribe = api.onMailCardSummarized?.(({ card_id }) => {
    if (card_id === cardId) arrived = true
  })
  try {
    const answer = await hostPart('mail').card.summarize(cardId)
    if (answer?.ok === false) return answer.error || summaryFailedText
    if (answer?.status === 'completed' && answer.summary) applyMailCardSummary(cardId, answer.summary, 'completed')
    else if (!arrived) applyMailCardSummary(cardId, null, 'pending')
  } catch (failure) {
    return errorMessage(failure, '요약을 시작할 수 없습니다.')
  } finally {
    unsubscribe?.()
  }
}
