/*
 * Edits a list of named extra entries that its parent owns. Each edit hands the parent a new array
 * and a new object for the changed entry; withAiDraft relies on this, as it tells entries typed
 * since the request from older ones by object identity.
 */
import { Plus, X } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { TextField } from '~/foundation/kit/fields/TextField'
import type { ExtraItem } from '../ai/engine/normalize'

/** What the drafter wants to say beyond the template's fields. */
export function ExtraItems({ items, onChange }: { items: ExtraItem[]; onChange(items: ExtraItem[]): void }) {
  // Entries have no id and may be empty or alike, so the position serves as key. The boxes take
  // their text from the items, so they stay right when a removal moves later entries up.
  return (
    <div className="space-y-2">
      {items.map((item, place) => (
        <div key={place} className="flex items-center gap-2">
          <TextField
            aria-label="항목명"
            placeholder="항목명"
            className="w-1/3"
            value={item.label}
            onChange={(event) => onChange(items.with(place, { ...item, label: event.target.value }))}
          />
          <TextField
            aria-label="내용"
            placeholder="내용"
            className="min-w-0 flex-1"
            value={item.value}
            onChange={(event) => onChange(items.with(place, { ...item, value: event.target.value }))}
          />
          <IconButton size="small" label="항목 삭제" onClick={() => onChange(items.toSpliced(place, 1))}>
            <X />
          </IconButton>
        </div>
      ))}
      <Button size="small" variant="plain" icon={<Plus size={14} />} onClick={() => onChange([...items, { label: '', value: '' }])}>
        항목 추가
      </Button>
    </div>
  )
}
