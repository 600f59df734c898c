import { useAction } from '~/foundation/async/use-action'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { signOut } from '~/foundation/store/sign-out'

const options = { errorText: '로그아웃하지 못했습니다: ' }

/** What was not sent or submitted lies on this device only, and goes with its user. */
const ask = () =>
  askConfirmation({
    title: '정말 로그아웃하시겠어요?',
    description: '아직 보내지 못한 메시지, 쓰던 글, 제출하지 않은 주간보고도 삭제됩니다.',
    confirmLabel: '로그아웃',
    variant: 'danger',
  })

/** Asks, and signs out once, however often it is asked for. A failure leaves everything as it was, and says so to whoever walks away. */
export function useSignOut(onSignedOut: () => void) {
  const { run, isBusy } = useAction(() => signOut().then(onSignedOut), options)
  const { run: leave } = useAction(async () => (await ask()) && run(), options)
  return { isSigningOut: isBusy, leave: () => void leave() }
}
