/*
 * Draws one suggested appointment as a card, with a summary or editable fields, its warnings, and
 * buttons to ignore, edit or register it. The form is kept through useDraft under a key made from
 * the candidate's id, starts from cardFormOf, and is turned back into a draft for the server on
 * each render. Saving and dismissing are left to the parent's callbacks, and the parent also says
 * when the card is busy. A registered candidate keeps the frame but shows only its heading, source
 * and summary.
 */
import { CalendarPlus, Check, Clock, MapPin, Repeat } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useDraft } from '~/foundation/drafts/use-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { classes } from '~/foundation/kit/classes'
import { Tag } from '~/foundation/kit/marks/Tag'
import type { CalendarCandidate, CandidateDraft, EditedCandidateDraft } from '~/platform/bridge/tool-records/calendar-candidates'
import { formatRule } from '../../events/display'
import { CandidateFields } from './CandidateFields'
import { type CardForm, cardDraftKey, cardFormOf, editedDraftOf } from './card-form'
import { candidateSourceLabel, formatCandidateTime, isRegistered, needsLook } from './card-texts'

/**
 * Warnings after the second are not shown here, though needsLook counts them all the same.
 */
const mostWarnings = 2

interface CalendarCandidateCardProps {
  candidate: CalendarCandidate
  /**
   * Disables the three buttons; the fields stay open to typing meanwhile.
   */
  busy?: boolean
  /** With a draft when the fields are shown. */
  onSave(id: string, draft?: EditedCandidateDraft): void
  onDismiss(): void
}

export function CalendarCandidateCard({ candidate, busy = false, onSave, onDismiss }: CalendarCandidateCardProps) {
  const { id, draft, parse_warnings } = candidate
  // Computed once, when the card mounts. If the store later swaps in another version of the same
  // candidate, the summary follows it but this starting form does not.
  const [untouched] = useState(() => cardFormOf(draft))
  const [form, setForm] = useDraft(cardDraftKey(id), untouched)
  // Merges into the form as it stands when the update runs, not the one last rendered, so two
  // quick changes to different fields both survive.
  const change = (changes: Partial<CardForm>) => setForm((current) => ({ ...current, ...changes }))

  // Each status but 'saved' and 'edited' counts as open, 'dismissed' included, so hidden
  // candidates have to be left out before cards are rendered.
  const isOpen = !isRegistered(candidate)
  const heading = isOpen ? '일정 후보' : '캘린더에 등록됨'
  // Needed even while the fields are closed: a start or end that cannot be read becomes null here,
  // and that disables the register button.
  const edited = editedDraftOf(form)
  return (
    <fieldset
      aria-label={heading}
      className={classes(
        'my-1 w-full min-w-0 max-w-100 space-y-2 rounded-8 border p-3 text-base',
        isOpen ? 'border-teal-600/30 bg-sheet' : 'border-emerald-200 bg-emerald-50',
      )}
    >
      <div className={classes('flex items-center gap-1.5 font-semibold text-small', isOpen ? 'text-teal-700' : 'text-emerald-700')}>
        {isOpen ? <CalendarPlus size={14} /> : <Check size={14} strokeWidth={2.5} />}
        <span className="mr-0.5">{heading}</span>
        <Tag>{candidateSourceLabel(candidate.created_by)}</Tag>
        {isOpen && needsLook(candidate) && <Tag tone="amber">확인 필요</Tag>}
      </div>
      {isOpen && form.isEditing ? <CandidateFields form={form} onChange={change} /> : <Summary draft={draft} />}
      {isOpen && parse_warnings.length > 0 && (
        <p className="text-amber-700 text-small">{parse_warnings.slice(0, mostWarnings).join(' · ')}</p>
      )}
      {isOpen && (
        <div className="flex justify-end gap-1">
          <Button variant="plain" size="small" disabled={busy} onClick={onDismiss}>
            무시
          </Button>
          <Button
            variant="plain"
            size="small"
            aria-expanded={form.isEditing}
            disabled={busy}
            onClick={() => change({ isEditing: !form.isEditing })}
          >
            수정
          </Button>
          <Button
            size="small"
            disabled={busy || !edited.start_at || !edited.end_at}
            onClick={() => onSave(id, form.isEditing ? edited : undefined)}
          >
            등록
          </Button>
        </div>
      )}
    </fieldset>
  )
}

/**
 * Reads the candidate's own draft and not the form, so typed changes are visible only while the
 * fields are open.
 */
function Summary({ draft }: { draft: CandidateDraft }) {
  return (
    <div className="space-y-0.5">
      <p className="font-semibold text-ink">{draft.title}</p>
      <SummaryLine icon={<Clock size={14} />} text={formatCandidateTime(draft.start_at, draft.end_at)} />
      <SummaryLine icon={<Repeat size={14} />} text={formatRule(draft)} />
      <SummaryLine icon={<MapPin size={14} />} text={draft.location} />
    </div>
  )
}

/**
 * A line without text takes its icon with it, so an event without a place leaves no lone pin.
 */
function SummaryLine({ icon, text }: { icon: ReactNode; text: string | null }) {
  if (!text) return null
  return (
    <p className="flex gap-1.5 text-small text-soft">
      <span className="mt-0.5 shrink-0 text-faint">{icon}</span>
      {text}
    </p>
  )
}
