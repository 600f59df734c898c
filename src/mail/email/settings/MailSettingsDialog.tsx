import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'
import type { MailHelpTopic } from '../help/topics'
import type { Notify } from '../notify'

interface MailSettingsDialogProps {
  notify: Notify
  onClose(): void
  onOpenHelp?(topic: MailHelpTopic): void
}

export function MailSettingsDialog(_: MailSettingsDialogProps) {
  return <NotYetBuilt title="메일" />
}
