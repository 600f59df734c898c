import { useState } from 'react'
import { useDraft } from '~/foundation/drafts/use-draft'

/**
 * The `useDraft` of a form that adds one entry after the other, such as a log's. One of its fields, the entry's kind, stays as
 * it is for the next entry.
 */
export function useEntryDraft<Fields extends object, Name extends keyof Fields>(key: string, blank: Fields, kept: Name) {
  const [last, setLast] = useState(blank[kept])
  const [fields, setFields, endDraft, notice] = useDraft(key, { ...blank, [kept]: last })
  return {
    ...notice,
    fields,
    change: (typed: Partial<Fields>) => setFields((current) => ({ ...current, ...typed })),
    /** After the entry was added. What was typed meanwhile is not lost. */
    endAdded() {
      setLast(fields[kept])
      endDraft(fields)
    },
  }
}
