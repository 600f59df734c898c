import { useEffect, useEffectEvent, useLayoutEffect, useState } from 'react'
import { changesIn, readDraft } from '~/foundation/drafts/drafts'
import { handBackDraft } from '~/foundation/drafts/hand-back'
import { type LeftDraft, useDraft } from '~/foundation/drafts/use-draft'
import { parseLabelledContact } from './labelled-text'
import { type ContactField, contactOf, type ParsedContact } from './parsed-contact'

export interface ContactText {
  text: string
  /** What was typed into the fields since the text last changed. */
  overrides: ParsedContact
  /** The same over what the text gives; a field that was blanked is absent. */
  merged: ParsedContact
  notice: LeftDraft
  setText(text: string): void
  override(field: ContactField, value: string): void
  /** After a save, and when the form is closed. */
  end(): void
}

async function clipboardText(): Promise<string> {
  try {
    return await navigator.clipboard.readText()
  } catch {
    // Refused or not offered: the user pastes by hand.
    return ''
  }
}

/** What was typed, beside the text that the form was opened with. */
interface Typed {
  text: { was: string; is: string }
  overrides: ParsedContact
}

const untouched = (text: string): Typed => ({ text: { was: text, is: text }, overrides: {} })

/** Whoever opens the form with a text does not go on with what was typed about another one. */
function isLeftFor(draftKey: string, initialText: string): boolean {
  const draft = readDraft(draftKey)
  return draft !== undefined && (!initialText || changesIn(draft).text?.was === initialText)
}

/**
 * A pasted text with the fields read from it and their corrections, kept as a draft. Without a text to begin with it shows the
 * clipboard's, which is only kept once it was changed.
 */
export function useContactText(draftKey: string, initialText: string, parse?: (text: string) => ParsedContact): ContactText {
  const [copied, setCopied] = useState('')
  const [{ text, overrides }, setTyped, end, notice] = useDraft(draftKey, untouched(initialText || copied))

  const handBack = useEffectEvent((key: string) => {
    handBackDraft(key, '저장하지 않은 입력이 있었습니다. 필요하면 복사해 두세요.')
    end()
  })
  useLayoutEffect(() => {
    if (!isLeftFor(draftKey, initialText)) handBack(draftKey)
  }, [draftKey, initialText])
  useEffect(() => {
    // The right to read may be granted long after the user has begun to type, which then counts.
    if (!initialText.trim()) void clipboardText().then((clipboard) => setCopied(clipboard.trim() && clipboard))
  }, [initialText])

  function setText(is: string): void {
    if (is || initialText) {
      setTyped((now) => ({ text: { ...now.text, is }, overrides: {} }))
    } else {
      setCopied('')
      end()
    }
  }

  return {
    text: text.is,
    overrides,
    notice,
    merged: withOverrides((parse ?? parseLabelledContact)(text.is), overrides),
    setText,
    override: (field, value) => setTyped((now) => ({ ...now, overrides: { ...now.overrides, [field]: value } })),
    end: () => end(),
  }
}

function withOverrides(parsed: ParsedContact, overrides: ParsedContact): ParsedContact {
  return contactOf((field) => {
    const value = overrides[field] ?? parsed[field]
    return value?.trim() ? value : undefined
  })
}
