import { useAction } from '~/foundation/async/use-action'
import { signOut } from '~/foundation/store/sign-out'

/** Signs out once, however often it is asked for. A failure leaves everything as it was, and says so to whoever walks away. */
export function useSignOut(onSignedOut: () => void) {
  const { run, isBusy } = useAction(() => signOut().then(onSignedOut), { errorText: '로그아웃하지 못했습니다: ' })
  return { isSigningOut: isBusy, leave: () => void run() }
}
