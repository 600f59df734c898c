import { askConfirmation } from '~/foundation/kit/dialogs/prompts'

/** What was not submitted lies on this device only, and goes with its user. */
export const askToSignOut = (): Promise<boolean> =>
  askConfirmation({
    title: '정말 로그아웃하시겠어요?',
    description: '이 기기에만 있는 제출하지 않은 주간보고도 삭제됩니다.',
    confirmLabel: '로그아웃',
    variant: 'danger',
  })
