/*
 * Creates a palette from a name typed in place. The inline edit switches between the button and
 * the field and passes the text to create, which stores it and then tells the caller.
 */
import { Plus } from 'lucide-react'
import { useAction } from '~/foundation/async/use-action'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { useInlineEdit } from '~/foundation/kit/fields/inline-edit'
import { TextField } from '~/foundation/kit/fields/TextField'
import { createPalette } from './store'

/** A button that turns into a field for the name of a new palette. */
export function NewPaletteInput({ onCreated }: { onCreated(): unknown }) {
  const { run: create } = useAction(async (name: string) => {
    // A name of blanks alone ends quietly, with no palette and no call of onCreated.
    if (!name.trim()) return
    await createPalette(name.trim())
    await onCreated()
  })
  const { isEditing, opener, field } = useInlineEdit({ value: '', onSave: create })
  if (isEditing) return <TextField {...field} aria-label="팔레트 이름" placeholder="이름" className="w-32" />
  return (
    <IconButton {...opener} size="small" label="새 팔레트">
      <Plus />
    </IconButton>
  )
}
