import { NotYetBuilt } from '~/foundation/not-yet-built'
import type { MessageRecord } from '~/platform/bridge/records'

export function InlineMessageEditor(_props: { message: MessageRecord; onClose(): void }) {
  return <NotYetBuilt />
}
