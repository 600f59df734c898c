/*
 * Puts a text area beside one input for each given field, both driven by the ContactText that the
 * caller owns. Typing in the text area calls setText, which has the fields read anew and drops the
 * corrections; typing in an input calls override, which lays a correction over the parsed value.
 * No contact data is kept here, so the dialog around it judges and saves the same merged fields
 * that the inputs show.
 */
import { type ReactNode, useId } from 'react'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { classes } from '~/foundation/kit/classes'
import { Field, FieldGroup } from '~/foundation/kit/fields/Field'
import { TextField } from '~/foundation/kit/fields/TextField'
import { Tag } from '~/foundation/kit/marks/Tag'
import { contactFieldIcons } from './field-icons'
import type { ContactField } from './parsed-contact'
import type { ContactText } from './use-contact-text'

/**
 * Pairs a field with the label of its input. A card's text uses the same labels as line prefixes,
 * so each must also be an alias in words.ts; otherwise its line would be read as free text.
 */
export interface LabelledField {
  field: ContactField
  label: string
}

interface ContactTextFormProps {
  contact: ContactText
  /** The fields that get an input, in their order. */
  fields: readonly LabelledField[]
  /** A sample in the empty text area. */
  placeholder: string
  /** Follows the fields. */
  children?: ReactNode
}

/** The body of a dialog: a pasted text on the left, the fields recognised in it on the right. */
export function ContactTextForm({ contact, fields, placeholder, children }: ContactTextFormProps) {
  return (
    <div className="grid grid-cols-[repeat(auto-fit,minmax(min(260px,100%),1fr))] gap-x-5 gap-y-3">
      <DraftNotice draft={contact.notice} className="col-span-full" />
      <Field label="원본 텍스트" className="flex flex-col">
        {(attributes) => (
          <textarea
            {...attributes}
            autoFocus
            spellCheck={false}
            placeholder={placeholder}
            value={contact.text}
            onChange={(event) => contact.setText(event.target.value)}
            className="field field-tall min-h-55 flex-1 resize-none font-mono"
          />
        )}
      </Field>
      <FieldGroup label="자동 인식 결과 (수정 가능)">
        <div className="grid grid-cols-1 gap-1.5">
          {fields.map((entry) => (
            <RecognisedField key={entry.field} contact={contact} {...entry} />
          ))}
          {children}
        </div>
      </FieldGroup>
    </div>
  )
}

function RecognisedField({ contact, field, label }: LabelledField & { contact: ContactText }) {
  const id = useId()
  // The merged fields leave out blank ones; the empty string keeps the input controlled.
  const value = contact.merged[field] ?? ''
  // The tag marks a value that comes straight from the text. One keystroke in the input stores an
  // override and removes the tag, even if the old value is typed again; a change of the text
  // clears the overrides and brings it back.
  const isAutomatic = value !== '' && contact.overrides[field] === undefined
  return (
    <div className="flex items-center gap-2">
      <label htmlFor={id} className="flex w-20 shrink-0 items-center gap-1.5 text-small text-soft">
        {contactFieldIcons[field]}
        {label}
      </label>
      <TextField
        id={id}
        autoComplete="off"
        value={value}
        onChange={(event) => contact.override(field, event.target.value)}
        endElement={isAutomatic && <Tag tone="indigo">자동</Tag>}
        className={classes('flex-1', !value && 'opacity-70 focus-within:opacity-100')}
      />
    </div>
  )
}
