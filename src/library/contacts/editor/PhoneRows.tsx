/*
 * Renders an editable row for each phone it is given, with a type select, a number field and a
 * delete button, and below them a button that appends a row. It keeps no state: an edit builds a
 * new array for onChange, and the rows change once the parent passes that array back as phones.
 * Rows are keyed and addressed by position, so two rows with equal content stay apart.
 */
import { Plus, X } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { FieldGroup } from '~/foundation/kit/fields/Field'
import { optionsOf } from '~/foundation/kit/fields/options'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { TextField } from '~/foundation/kit/fields/TextField'
import type { ContactPhone } from '~/platform/bridge/tool-records/contacts'
import { phoneTypes } from '../display'

interface PhoneRowsProps {
  phones: ContactPhone[]
  /**
   * Receives the whole list after an edit, not just the row that changed.
   */
  onChange(phones: ContactPhone[]): void
  className?: string
}

/** A contact's further numbers, each with its type. */
export function PhoneRows({ phones, onChange, className }: PhoneRowsProps) {
  // Builds a new array, so the parent's one is not mutated. The entry is swapped whole, not
  // merged, which is why callers pass label and value together.
  const replace = (place: number, changed: ContactPhone) => onChange(phones.map((phone, at) => (at === place ? changed : phone)))
  return (
    <FieldGroup label="추가 전화" className={className}>
      {phones.map(({ label, value }, place) => (
        <div key={place} className="mb-1.5 flex items-center gap-1.5">
          <SelectField
            aria-label="전화 종류"
            value={label}
            onChange={(event) => replace(place, { value, label: phoneTypes[event.target.selectedIndex]?.value ?? 'other' })}
          >
            {optionsOf(phoneTypes.map((type) => [type.value, type.label]))}
          </SelectField>
          <TextField
            aria-label="추가 전화 번호"
            inputMode="tel"
            placeholder="02-123-4567"
            className="flex-1"
            value={value}
            onChange={(event) => replace(place, { label, value: event.target.value })}
          />
          <IconButton label="번호 삭제" onClick={() => onChange(phones.filter((_, at) => at !== place))}>
            <X />
          </IconButton>
        </div>
      ))}
      <Button
        variant="secondary"
        size="small"
        icon={<Plus size={14} />}
        onClick={() => onChange([...phones, { value: '', label: 'mobile' }])}
      >
        추가
      </Button>
    </FieldGroup>
  )
}
