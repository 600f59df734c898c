/*
 * Shows colours as a wrapping row of buttons, for any list of kept colours. It holds no state: a
 * click reports the hexadecimal text, while a deletion reports the whole colour, whose id the
 * store needs to remove it. Confirming and deleting are left to the caller.
 */
import { classes } from '~/foundation/kit/classes'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import type { KeptColor } from './store'

interface ColorSwatchGridProps {
  label: string
  colors: readonly KeptColor[]
  size?: 'small' | 'normal'
  onChoose(hex: string): void
  /** For the right mouse button or the menu key. */
  onDelete?(color: KeptColor): void
}

export function ColorSwatchGrid({ label, colors, size = 'normal', onChoose, onDelete }: ColorSwatchGridProps) {
  return (
    <ul aria-label={label} className="flex flex-wrap gap-1.5">
      {colors.map((color) => (
        <li key={color.id} className="flex">
          <button
            type="button"
            aria-label={color.hex}
            {...tooltip(onDelete ? `${color.hex} (우클릭: 삭제)` : color.hex)}
            onClick={() => onChoose(color.hex)}
            onContextMenu={(event) => {
              // Without onDelete the event goes on untouched, so the browser's own menu still
              // opens.
              if (!onDelete) return
              event.preventDefault()
              onDelete(color)
            }}
            className={classes('rounded-6 border border-ink/15', size === 'small' ? 'size-6' : 'size-7')}
            style={{ background: color.hex }}
          />
        </li>
      ))}
    </ul>
  )
}
