import { useEffect, useState } from 'react'
import { parseLabelledContact } from './labelled-text'
import { type ContactField, contactOf, type ParsedContact } from './parsed-contact'

export interface ContactText {
  text: string
  /** What the text gives. */
  parsed: ParsedContact
  /** What was typed into the fields since the text last changed. */
  overrides: ParsedContact
  /** The one over the other; a field that was blanked is absent. */
  merged: ParsedContact
  setText(text: string): void
  override(field: ContactField, value: string): void
}

async function clipboardText(): Promise<string> {
  try {
    return await navigator.clipboard.readText()
  } catch {
    // Refused or not offered: the user pastes by hand.
    return ''
  }
}

/** A pasted text with the fields read from it and their corrections. Without a text to begin with it takes the clipboard's. */
export function useContactText(initialText: string, parse?: (text: string) => ParsedContact): ContactText {
  const [{ text, overrides }, setDraft] = useState<Pick<ContactText, 'text' | 'overrides'>>({ text: initialText, overrides: {} })

  useEffect(() => {
    if (initialText.trim()) return
    // The right to read may be granted long after the user has begun to type.
    void clipboardText().then((copied) =>
      setDraft((draft) => (copied.trim() && !draft.text.trim() ? { text: copied, overrides: {} } : draft)),
    )
  }, [initialText])

  const parsed = (parse ?? parseLabelledContact)(text)
  return {
    text,
    parsed,
    overrides,
    merged: withOverrides(parsed, overrides),
    setText: (next) => setDraft({ text: next, overrides: {} }),
    override: (field, value) => setDraft((draft) => ({ ...draft, overrides: { ...draft.overrides, [field]: value } })),
  }
}

function withOverrides(parsed: ParsedContact, overrides: ParsedContact): ParsedContact {
  return contactOf((field) => {
    const value = overrides[field] ?? parsed[field]
    return value?.trim() ? value : undefined
  })
}
