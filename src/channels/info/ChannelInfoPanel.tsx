import { NotYetBuilt } from '~/foundation/not-yet-built'
import type { ChannelRecord } from '~/platform/bridge/records'

export interface ChannelInfoPanelProps {
  channel: ChannelRecord
  totalCount: number
  unreadCount: number
  /** False while the panel closes. */
  visible: boolean
  onClose(): void
  /** Fills its host, on the narrow layout. */
  fullScreen?: boolean
  /** Floats over the conversation at its right edge. */
  overlay?: boolean
  overlayMaxWidth?: number
}

/** What a channel is, who is in it, and the user's own settings for it. */
export function ChannelInfoPanel({ visible }: ChannelInfoPanelProps) {
  return visible && <NotYetBuilt title="채널 정보" />
}
