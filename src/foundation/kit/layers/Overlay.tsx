import type { ReactNode, SyntheticEvent } from 'react'
import { createPortal } from 'react-dom'

const stop = (event: SyntheticEvent) => event.stopPropagation()

/**
 * Renders its children above the page, at the end of the document's body. React would pass clicks in there on to the row or
 * card that opened it; they end here. What can be closed or takes the focus is a `Layer` instead.
 */
export function Overlay({ children }: { children: ReactNode }) {
  return createPortal(
    // biome-ignore lint/a11y/noStaticElementInteractions: nothing to operate here, it only ends what comes from inside
    <div role="presentation" className="contents" onClick={stop} onDoubleClick={stop} onContextMenu={stop}>
      {children}
    </div>,
    document.body,
  )
}
