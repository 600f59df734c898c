import { entryOf } from '~/foundation/store/entry-of'
import type { RosterCandidate, SignatureMode } from '~/platform/bridge/tool-records/request-cards'

export interface AckRequestForm {
  /** The text that the form began with, by which a half-written one is found again. */
  openedWith: string
  title: string
  body: string
  mode: SignatureMode
  /** Null until the requester has changed the choice: everybody eligible. */
  signers: string[] | null
  /** Why somebody is left out, by tag. */
  reasons: Record<string, string>
}

type Candidates = RosterCandidate[] | null

export function ackRequestFormOf(initialText = ''): AckRequestForm {
  const body = initialText.trim()
  const [firstLine = ''] = body.split(/\r?\n/)
  return { openedWith: body, title: [...firstLine].slice(0, 80).join(''), body, mode: 'pin', signers: null, reasons: {} }
}

const eligibleTags = (candidates: Candidates) => (candidates ?? []).filter(({ eligible }) => eligible).map(({ user_tag }) => user_tag)

export const signersOf = (form: AckRequestForm, candidates: Candidates): string[] => form.signers ?? eligibleTags(candidates)

/** Why the request can't be sent yet. */
export function faultOf(form: AckRequestForm, candidates: Candidates): string | undefined {
  if (!form.title.trim()) return '제목을 입력하세요.'
  if ((candidates || form.signers) && signersOf(form, candidates).length === 0) return '서명 대상을 최소 1명 선택하세요.'
}

/**
 * The form as the server takes it. Without a roster and a choice from before it names nobody, and the server asks all
 * employees of the conversation.
 */
export function ackRequestOf(channel: string, form: AckRequestForm, candidates: Candidates) {
  const notice = { channel, title: form.title.trim(), body: form.body.trim(), signature_mode: form.mode }
  if (!candidates && !form.signers) return notice
  const signers = signersOf(form, candidates)
  const reasons = (candidates ? eligibleTags(candidates) : Object.keys(form.reasons)).flatMap((tag) => {
    const reason = entryOf(form.reasons, tag)?.trim()
    return reason && !signers.includes(tag) ? [[tag, reason] as const] : []
  })
  return { ...notice, required_tags: signers, excluded_reasons: Object.fromEntries(reasons) }
}
