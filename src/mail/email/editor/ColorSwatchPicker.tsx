/*
 * Shows a toolbar button that opens a panel of colour swatches and reports the colour that was
 * picked, or null for none. The panel's state holds both whether it is open and how it was opened.
 * Each control in it keeps the text selection on a mouse press, since the caller applies the
 * colour to that selection.
 */
import { type MouseEvent, type ReactNode, useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { Popover } from '~/foundation/kit/popups/Popover'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { EditorButton, keepSelection } from './EditorButton'

interface ColorSwatchPickerProps {
  label: string
  icon: ReactNode
  colors: readonly string[]
  /** Null takes the colour away. */
  onPick(color: string | null): void
}

export function ColorSwatchPicker({ label, icon, colors, onPick }: ColorSwatchPickerProps) {
  // Undefined while the panel is closed.
  const [panel, setPanel] = useState<{ anchor: Element; byPointer: boolean }>()
  const close = () => setPanel(undefined)
  // A click's `detail` is 0 when Enter or Space pressed the button and at least 1 for a mouse or a
  // finger, which tells the panel whether to take the focus.
  const toggle = ({ currentTarget, detail }: MouseEvent) => setPanel(panel ? undefined : { anchor: currentTarget, byPointer: detail > 0 })
  const pick = (color: string | null) => {
    close()
    onPick(color)
  }
  return (
    <>
      <EditorButton label={label} aria-haspopup="dialog" aria-expanded={Boolean(panel)} onClick={toggle}>
        {icon}
      </EditorButton>
      {panel && (
        // Only the keyboard needs the focus in the panel; otherwise it stays in the text.
        <Popover anchor={panel.anchor} onClose={close} label={label} whileTyping={panel.byPointer} className="p-2">
          <div className="grid grid-cols-5 gap-1.5">
            {colors.map((color) => (
              <button
                key={color}
                type="button"
                aria-label={color}
                {...tooltip(color)}
                onMouseDown={keepSelection}
                onClick={() => pick(color)}
                className="size-6 rounded-4 border border-press narrow:size-9"
                style={{ background: color }}
              />
            ))}
          </div>
          <Button variant="plain" size="small" className="mt-1.5 w-full" onMouseDown={keepSelection} onClick={() => pick(null)}>
            색 지우기
          </Button>
        </Popover>
      )}
    </>
  )
}
