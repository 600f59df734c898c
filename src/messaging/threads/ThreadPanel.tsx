import { DockedPanel, type DockedPanelProps } from '~/foundation/kit/panels/DockedPanel'
import { loadAtFirstUse, onDemand } from '~/foundation/on-demand/on-demand'

const OpenThread = onDemand(async () => (await import('./OpenThread')).OpenThread)
loadAtFirstUse(OpenThread)

interface ThreadPanelProps extends DockedPanelProps {
  /** The message the thread hangs from. */
  parentId: string
}

/** One thread: its parent message, the replies, and a composer for more. */
export function ThreadPanel({ parentId, ...panel }: ThreadPanelProps) {
  return (
    <DockedPanel {...panel} label="스레드">
      <OpenThread key={parentId} parentId={parentId} visible={panel.visible} onClose={panel.onClose} />
    </DockedPanel>
  )
}
