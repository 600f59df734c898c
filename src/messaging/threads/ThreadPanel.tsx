import { NotYetBuilt } from '~/foundation/not-yet-built'

export interface ThreadPanelProps {
  /** The message the thread hangs from. */
  parentId: string
  /** False while the panel closes. */
  visible: boolean
  onClose(): void
  /** Fills its host, on the narrow layout. */
  fullScreen?: boolean
  /** Floats over the conversation at its right edge. */
  overlay?: boolean
  overlayMaxWidth?: number
}

/** One thread: its parent message, the replies, and a composer for more. */
export function ThreadPanel({ visible }: ThreadPanelProps) {
  return visible && <NotYetBuilt title="스레드" />
}
