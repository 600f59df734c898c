import { NotYetBuilt } from '~/foundation/not-yet-built'
import type { MessageRecord } from '~/platform/bridge/records'
import type { AvailableActions } from './available-actions'

export interface MessageActionProps extends AvailableActions {
  message: MessageRecord
  isPinned: boolean
  hasMemo: boolean
  selfUserTag: string | null
  onCopy(): void
  onOpenMemo(): void
  onStartEdit(): void
}

export interface MessageActionBarProps extends MessageActionProps {
  /** The message's channel is archived. */
  readOnly?: boolean
  sourceChannelName?: string | null
  /** At the end of the header line, or over the row's corner where there is no header. */
  variant?: 'inline' | 'floating'
}

export function MessageActionBar(_props: MessageActionBarProps) {
  return <NotYetBuilt />
}
