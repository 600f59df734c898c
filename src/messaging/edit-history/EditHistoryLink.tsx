import { NotYetBuilt } from '~/foundation/not-yet-built'
import type { MessageRecord } from '~/platform/bridge/records'

export function EditHistoryLink(_props: { message: MessageRecord }) {
  return <NotYetBuilt />
}
