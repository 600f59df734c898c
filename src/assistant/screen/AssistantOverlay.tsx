import { Layer } from '~/foundation/kit/layers/Layer'
import { AssistantScreen } from './AssistantScreen'

/** Closing it forgets its conversations. */
export function AssistantOverlay({ open, onClose }: { open: boolean; onClose(): void }) {
  return (
    <Layer kind="modal" open={open} focus="box" onClose={onClose}>
      <div
        role="dialog"
        aria-modal="true"
        aria-label="AI 비서"
        tabIndex={-1}
        hidden={!open}
        className="fixed inset-0 animate-fade-in bg-sheet pt-safe-top pb-safe-bottom outline-none"
      >
        <AssistantScreen onClose={onClose} />
      </div>
    </Layer>
  )
}
