/*
 * Shows the assistant as a modal layer over the whole page. The layer's own closing and the
 * screen's close button share one function, which ends the drafts before it tells the owner, so
 * neither way leaves typed questions behind.
 */
import { endDrafts } from '~/foundation/drafts/drafts'
import { Layer } from '~/foundation/kit/layers/Layer'
import { questionKey } from '../chat/chat-session'
import { AssistantScreen } from './AssistantScreen'

/** Closing it forgets its conversations, with the questions that were being typed. */
export function AssistantOverlay({ open, onClose }: { open: boolean; onClose(): void }) {
  function close() {
    endDrafts(questionKey(''))
    onClose()
  }
  return (
    <Layer kind="modal" open={open} focus="box" onClose={close}>
      <div
        role="dialog"
        aria-modal="true"
        aria-label="AI 비서"
        tabIndex={-1}
        hidden={!open}
        className="fixed inset-0 animate-fade-in bg-sheet pt-safe-top pb-safe-bottom outline-none"
      >
        <AssistantScreen onClose={close} />
      </div>
    </Layer>
  )
}
