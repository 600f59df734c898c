/*
 * Renders one service as a list item with its short name, its address and a note that is edited in
 * place. The inline edit hook decides which form the note takes: a button that gets `opener`, or a
 * text field that gets `field`. The row keeps no copy of a saved note; it shows the new text once
 * the parent passes a service that has it. A port appears only behind an address, never alone.
 */
import { Check, Pencil } from 'lucide-react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { useInlineEdit } from '~/foundation/kit/fields/inline-edit'
import { TextField } from '~/foundation/kit/fields/TextField'
import { displayNameOf } from './grouping'
import type { MdnsService } from './services'

interface ServiceRowProps {
  service: MdnsService
  onSaveNote(note: string): Promise<boolean>
}

export function ServiceRow({ service: { name, host, port, ipv4, note }, onSaveNote }: ServiceRowProps) {
  // The draft key uses the full name, the primary key of the stored services. Two services with
  // the same short name, such as one printer announced under `_ipp` and `_http`, thus have
  // different draft keys.
  const { isEditing, opener, field } = useInlineEdit({ value: note, onSave: onSaveNote, draftKey: `mdns-note:${name}` })
  const shownName = displayNameOf(name)
  return (
    <li className="has-row-controls px-3 py-2">
      <p className="flex flex-wrap items-baseline gap-x-2">
        <span className="font-medium text-ink">{shownName}</span>
        {ipv4 && <span className="font-mono text-small text-soft">{port ? `${ipv4}:${port}` : ipv4}</span>}
        {host && <span className="text-muted text-small">({host})</span>}
      </p>
      {isEditing ? (
        <TextField
          {...field}
          aria-label={`${shownName} 메모`}
          placeholder="이 서비스는 무엇인가요?"
          className="mt-1"
          // Leaving the field saves, and that is what a press of this button does.
          endElement={
            <IconButton size="small" label="저장">
              <Check />
            </IconButton>
          }
        />
      ) : (
        <button type="button" {...opener} className="flex max-w-full items-center gap-1 text-left text-small text-soft hover:text-ink">
          {note ? (
            <>
              <span className="truncate">📝 {note}</span>
              <Pencil size={12} className="row-control shrink-0" />
            </>
          ) : (
            <i className="text-muted">+ 메모</i>
          )}
        </button>
      )}
    </li>
  )
}
