import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'
import type { MailHelpTopic } from './topics'

interface MailHelpWindowProps {
  /** The article to begin with. */
  initialTopic?: MailHelpTopic
  onClose(): void
}

export function MailHelpWindow(_: MailHelpWindowProps) {
  return <NotYetBuilt title="메일" />
}
