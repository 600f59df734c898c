import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'
import type { Notify } from '../notify'

interface MailArchiveViewProps {
  notify: Notify
  onClose(): void
}

export function MailArchiveView(_: MailArchiveViewProps) {
  return <NotYetBuilt title="메일" />
}
