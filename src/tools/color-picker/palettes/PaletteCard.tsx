/*
 * Shows one palette as a row that opens to its colours, and deletes the palette or single colours
 * after asking. The card keeps only whether it is open. Name and count come from the palette it is
 * given, so every deletion ends with onChanged, by which the caller can hand down fresh values. A
 * changed count in turn makes the open list load again.
 */
import { ChevronRight, Palette as PaletteIcon, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { Loaded } from '~/foundation/async/Loaded'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { ColorSwatchGrid } from './ColorSwatchGrid'
import { deletePalette, deletePaletteColor, type KeptColor, listPaletteColors, type Palette } from './store'

interface PaletteCardProps {
  palette: Palette
  onChoose(hex: string): void
  onChanged(): unknown
}

export function PaletteCard({ palette, onChoose, onChanged }: PaletteCardProps) {
  const [isOpen, setIsOpen] = useState(false)
  // Asks first, then deletes, then reports. A refusal returns before anything is touched, and
  // onChanged waits for the deletion so that a reload no longer finds the palette. The bin button
  // is disabled while this runs.
  const { run: remove, isBusy } = useAction(async () => {
    if (!(await askConfirmation({ title: `팔레트 "${palette.name}" 삭제?`, confirmLabel: '삭제', variant: 'danger' }))) return
    await deletePalette(palette.id)
    await onChanged()
  })
  return (
    <li className="rounded-8 border border-line">
      <div className="flex items-center pr-1">
        <button
          type="button"
          aria-expanded={isOpen}
          onClick={() => setIsOpen(!isOpen)}
          className="flex h-9 min-w-0 flex-1 items-center gap-2 rounded-8 pr-1 pl-2.5 text-left hover:bg-hover"
        >
          <ChevronRight size={14} className={isOpen ? 'rotate-90 text-faint' : 'text-faint'} />
          <PaletteIcon size={14} className="text-faint" />
          <span title={palette.name} className="min-w-0 flex-1 truncate text-ink">
            {palette.name}
          </span>
          <span className="text-muted text-small">{palette.count}</span>
        </button>
        <IconButton size="small" label="삭제" disabled={isBusy} onClick={remove}>
          <Trash2 />
        </IconButton>
      </div>
      {isOpen && <PaletteColors palette={palette} onChoose={onChoose} onChanged={onChanged} />}
    </li>
  )
}

/**
 * Mounted only while the card is open, so the colours of a closed palette are not requested from
 * here.
 */
function PaletteColors({ palette: { id, name, count }, onChoose, onChanged }: PaletteCardProps) {
  // A colour that was added or deleted changes the count.
  const colors = useLoad({ id, count }, () => listPaletteColors(id), { keepPrevious: true })
  // The id belongs to the row in the palette, not to the colour value, so of two equal colours
  // only the chosen one goes. onChanged is needed for the list as well: without a new count the
  // load key stays the same.
  const { run: remove } = useAction(async (color: KeptColor) => {
    if (!(await askConfirmation({ title: `${color.hex} 삭제?`, confirmLabel: '삭제', variant: 'danger' }))) return
    await deletePaletteColor(color.id)
    await onChanged()
  })
  return (
    <div className="px-2.5 pt-1 pb-2.5">
      <Loaded load={colors}>
        {(kept) =>
          kept.length > 0 ? (
            <ColorSwatchGrid label={name} size="small" colors={kept} onChoose={onChoose} onDelete={remove} />
          ) : (
            <p className="text-muted text-small">비어 있음</p>
          )
        }
      </Loaded>
    </div>
  )
}
