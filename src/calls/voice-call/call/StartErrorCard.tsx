/*
 * Covers the whole window with a modal alert that shows the given text and offers one button,
 * which closes the window.
 */
import { PhoneOff } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { Layer } from '~/foundation/kit/layers/Layer'

/** Fills the window of a call that never began. */
export function StartErrorCard({ text }: { text: string }) {
  // The text may hold line breaks, as the one about microphone permission does, and
  // whitespace-pre-line keeps them. The no-drag region lets the button take clicks where the
  // window could otherwise be dragged.
  return (
    <Layer kind="modal">
      <div
        role="alertdialog"
        aria-modal="true"
        aria-label="통화 시작 실패"
        tabIndex={-1}
        className="dark-window fixed inset-0 flex flex-col items-center justify-center gap-4 p-6 text-center outline-none [-webkit-app-region:no-drag]"
      >
        <span className="grid size-11 place-items-center rounded-full bg-rose-600 text-white">
          <PhoneOff size={20} />
        </span>
        <div className="space-y-1.5">
          <h2 className="text-ink text-title">통화 시작 실패</h2>
          <p className="max-w-75 whitespace-pre-line text-soft">{text}</p>
        </div>
        <Button variant="primary" onClick={() => window.close()}>
          닫기
        </Button>
      </div>
    </Layer>
  )
}
