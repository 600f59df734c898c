import { useEffect } from 'react'
import type { UpdateStatus } from '~/platform/bridge/namespaces/desktop/updates'
import { useAnswer } from '~/shell/answer'

/** How the application's updates stand, as the host tells it. Nothing until it has answered; hosts without updates never do. */
export function useUpdateStatus() {
  const [status, setStatus] = useAnswer<UpdateStatus>(() => api.update.getStatus())
  useEffect(() => api.update.onEvent((state) => setStatus((known) => known && { ...known, state })), [setStatus])
  return [status, setStatus] as const
}
