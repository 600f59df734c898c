/*
 * Asks before a shared contact is deleted; nothing is deleted here.
 */
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'

export const confirmSharedDeletion = (name: string) =>
  askConfirmation({
    title: `공용 주소록에서 ${name} 을(를) 삭제할까요?`,
    description: '다른 직원의 주소록에서도 사라지며, 되돌릴 수 없습니다.',
    confirmLabel: '삭제',
    variant: 'danger',
  })
