import { NotYetBuilt } from '~/foundation/not-yet-built'
import type { MessageRecord } from '~/platform/bridge/records'

export interface MessageReactionsProps {
  message: MessageRecord
  selfTag: string | null
  /** Offers the picker also while there are no reactions. */
  showAddWhenEmpty?: boolean
}

export function MessageReactions(_props: MessageReactionsProps) {
  return <NotYetBuilt />
}
