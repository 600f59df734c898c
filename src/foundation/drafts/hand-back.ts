import { kitTexts } from '~/foundation/i18n/kit-texts'
import { toast } from '~/foundation/toast/toast'
import { fieldsOf } from '~/platform/bridge/json-fields'
import { endDraft, readDraft } from './drafts'

/** The texts in a draft, for people to copy. */
export function textsOf(draft: unknown): string {
  if (typeof draft === 'string') return draft.trim()
  if (Array.isArray(draft)) return draft.map(textsOf).filter(Boolean).join(', ')
  return Object.values(fieldsOf(draft)).map(textsOf).filter(Boolean).join('\n')
}

/** What was typed and can't be saved any more can be copied from a notice. */
export function handBackText(text: string, title: string): void {
  if (text) toast(text, 'warn', { title, copyable: true, duration: 0 })
}

/** For whoever learns that a record is gone: what was being written for it can be copied from a notice. */
export function handBackDraft(key: string, title = kitTexts.ko.draftOfGone): void {
  const draft = readDraft(key)
  const changes = Object.values(fieldsOf(draft)).map((change) => fieldsOf(change).is ?? change)
  const text = textsOf(typeof draft === 'string' ? draft : changes)
  endDraft(key)
  handBackText(text, title)
}
