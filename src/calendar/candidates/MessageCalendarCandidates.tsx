import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'
import type { MessageRecord } from '~/platform/bridge/records'

export interface MessageCalendarCandidatesProps {
  message: MessageRecord
  /** The signed-in user wrote the message. */
  isSelf: boolean
  /** The server has the message and it was not deleted. */
  liveMessage: boolean
}

export function MessageCalendarCandidates(_props: MessageCalendarCandidatesProps) {
  return <NotYetBuilt />
}
