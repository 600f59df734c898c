import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'
import type { MailAccount } from '~/platform/bridge/tool-records/mail'
import type { Notify } from '../notify'
import type { ComposeTarget } from './compose-target'

interface ComposeWindowProps {
  target: ComposeTarget
  account: MailAccount
  notify: Notify
  onClose(): void
}

export function ComposeWindow(_: ComposeWindowProps) {
  return <NotYetBuilt title="메일" />
}
