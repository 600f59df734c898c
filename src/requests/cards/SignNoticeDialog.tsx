import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'
import type { AckRequestDetail } from '~/platform/bridge/namespaces/requests'

interface SignNoticeDialogProps {
  detail: AckRequestDetail
  onClose(): void
  /** Leaves the closing to the caller. */
  onSigned(): void
}

/** Shows a notice in full and takes the reader's signature. */
export function SignNoticeDialog(_props: SignNoticeDialogProps) {
  return <NotYetBuilt />
}
