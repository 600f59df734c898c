import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'
import type { DocRequestDetail } from '~/platform/bridge/namespaces/requests'

interface DocReviewPanelProps {
  requestId: string
  onClose(): void
  /** Gets the request each time it was loaded or changed. */
  onChange(detail: DocRequestDetail): void
}

/** Who has handed in what, for the one who asked. */
export function DocReviewPanel(_props: DocReviewPanelProps) {
  return <NotYetBuilt />
}
