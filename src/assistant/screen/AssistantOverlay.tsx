import { Layer } from '~/foundation/kit/layers/Layer'
import { AssistantScreen } from './AssistantScreen'

/** Closing it forgets its conversations. */
export function AssistantOverlay({ onClose }: { onClose(): void }) {
  return (
    <Layer kind="modal" focus="box" onClose={onClose}>
      <div
        role="dialog"
        aria-modal="true"
        aria-label="AI 비서"
        tabIndex={-1}
        className="fixed inset-0 animate-fade-in bg-sheet pt-safe-top pb-safe-bottom outline-none"
      >
        <AssistantScreen onClose={onClose} />
      </div>
    </Layer>
  )
}
