/*
 * Offers a menu of palettes and adds the given colour to the one that is chosen. A choice closes
 * the menu at once and starts the write, and the caller hears of it through onAdded when the
 * colour has been stored. The list of palettes comes from the caller, so nothing is loaded here.
 */
import { ChevronDown, Palette as PaletteIcon } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { MenuItem, MenuPanel } from '~/foundation/kit/popups/Menu'
import { addColorToPalette, type Palette } from './store'

interface AddToPaletteMenuProps {
  hex: string
  palettes: readonly Palette[]
  onAdded(palette: Palette): unknown
}

export function AddToPaletteMenu({ hex, palettes, onAdded }: AddToPaletteMenuProps) {
  // The button element serves as position and as open state in one: null means closed.
  const [anchor, setAnchor] = useState<HTMLElement | null>(null)
  const { run: add } = useAction(
    async (palette: Palette) => {
      // The caller is told only after the write, so a reload in onAdded finds the new colour. If
      // the write fails, onAdded is not called.
      await addColorToPalette(palette.id, hex)
      await onAdded(palette)
    },
    { keyOf: ({ id }) => `${id} ${hex}` },
  )
  const close = () => setAnchor(null)
  return (
    <>
      <Button
        variant="plain"
        icon={<PaletteIcon size={14} />}
        aria-haspopup="menu"
        aria-expanded={anchor !== null}
        onClick={(event) => setAnchor(anchor ? null : event.currentTarget)}
      >
        팔레트에 추가
        <ChevronDown size={14} />
      </Button>
      {anchor && (
        <MenuPanel anchor={anchor} onClose={close} label="팔레트" className="w-48 *:max-h-64">
          {palettes.length === 0 && <p className="px-2.5 py-2 text-muted text-small">팔레트가 없습니다</p>}
          {palettes.map((palette) => (
            <MenuItem
              key={palette.id}
              label={palette.name}
              onClick={() => {
                close()
                void add(palette)
              }}
            />
          ))}
        </MenuPanel>
      )}
    </>
  )
}
