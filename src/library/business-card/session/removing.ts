/*
 * Asks for confirmation, withdraws the card, then ends its draft and refreshes the list. A card
 * that colleagues still share stops halfway with a notice, keeping its draft and selection.
 */
import { endDraft } from '~/foundation/drafts/drafts'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { type BusinessCard, cardDraftKey, nameOrCompany } from '../storage/card'
import { withdrawCard } from '../storage/shared-cards'
import type { CardSession } from './card-session'

export async function removeCard(session: CardSession, card: BusinessCard): Promise<void> {
  const { context } = session
  const title = `${nameOrCompany(card) || '이 연락처'}을(를) 삭제할까요?`
  if (!(await askConfirmation({ title, confirmLabel: '삭제', variant: 'danger' }))) return
  try {
    const outcome = await withdrawCard(context, card)
    if (outcome === 'still-shared') return void context.notify('동료가 아직 공유 중인 연락처여서 목록에 남습니다', 'warn')
    endDraft(cardDraftKey(card))
    await session.refreshCards()
    // Compared by id after the waits, since the user may have turned to another card, whose
    // selection must stay.
    if (session.getState().selected?.id === card.id) session.clearSelection()
    context.notify('삭제됨', 'success')
  } catch (failure) {
    session.reportFailure('삭제 실패: ', failure)
  }
}
