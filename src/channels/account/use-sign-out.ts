import { useAction } from '~/foundation/async/use-action'
import { signOut } from '~/foundation/store/sign-out'

const options = { errorText: '로그아웃하지 못했습니다: ' }
const ask = async () => (await import('./ask-to-sign-out')).askToSignOut()

/** Asks, and signs out once, however often it is asked for. A failure leaves everything as it was, and says so to whoever walks away. */
export function useSignOut(onSignedOut: () => void) {
  const { run, isBusy } = useAction(() => signOut().then(onSignedOut), options)
  const { run: leave } = useAction(async () => (await ask()) && run(), options)
  return { isSigningOut: isBusy, leave: () => void leave() }
}
