import { useState } from 'react'
import { signOut } from '~/foundation/store/sign-out'

/** Signs out once, however often it is asked for. A failure leaves everything as it was, and the window reports it. */
export function useSignOut(onSignedOut: () => void) {
  const [isSigningOut, setSigningOut] = useState(false)
  const leave = () => {
    if (isSigningOut) return
    setSigningOut(true)
    void signOut()
      .then(onSignedOut)
      .finally(() => setSigningOut(false))
  }
  return { isSigningOut, leave }
}
