import type { MouseEvent } from 'react'
import { IconButton, type IconButtonProps } from '~/foundation/kit/buttons/IconButton'

/** For the press on a control that acts on the selection, which would go with the focus. */
export const keepSelection = (event: MouseEvent) => event.preventDefault()

/** A tool above an editable text. */
export function EditorButton(button: IconButtonProps) {
  return <IconButton size="small" onMouseDown={keepSelection} {...button} />
}

export function ToolSeparator() {
  return <span aria-hidden="true" className="mx-1 h-4 w-px shrink-0 bg-line narrow:hidden" />
}
