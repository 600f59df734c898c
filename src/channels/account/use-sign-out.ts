import { useAction } from '~/foundation/async/use-action'
import { signOut } from '~/foundation/store/sign-out'

/** Signs out once, however often it is asked for. A failure leaves everything as it was, and the window reports it. */
export function useSignOut(onSignedOut: () => void) {
  const { run, isBusy } = useAction(() => signOut().then(onSignedOut), { onFailure: (failure) => reportError(failure) })
  return { isSigningOut: isBusy, leave: () => void run() }
}
