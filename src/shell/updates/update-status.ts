import { useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { hostPart } from '~/platform/bridge/host-part'

/** How the application's updates stand, as the host tells it. Nothing until it has answered; hosts without updates never do. */
export function useUpdateStatus() {
  const status = useLoad('update status', async () => hostPart('update').getStatus())
  useSubscription(api.update?.onEvent, (state) => status.update((known) => ({ ...known, state })))
  return status
}
