/*
 * Renders the NotYetBuilt notice under the mail title; the props are accepted but not read, so no
 * callback runs.
 */
import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'
import type { MailHelpTopic } from '../help/topics'
import type { Notify } from '../notify'

interface AddMailAccountFormProps {
  notify: Notify
  onAdded(): void
  onCancel(): void
  onOpenHelp?(topic: MailHelpTopic): void
}

export function AddMailAccountForm(_: AddMailAccountFormProps) {
  return <NotYetBuilt title="메일" />
}
